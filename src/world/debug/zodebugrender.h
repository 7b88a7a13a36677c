#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine
{
class LineRenderer;
}

/// What of the running scene is drawn for developers.
enum class DEBUG_FLAG
{
    HEIGHT_MAP = 1,
    CONVEX_DATA = 2,
    AREA_DATA = 4
};

/// How the terrain draws its grid.
struct ZoTerrainDebugParam : engine::Counted
{
    float Width = 0.02f;
    engine::Color Color{0, 1, 0, 1};
    float Size = 0; // half a side of the square that is drawn
    std::string ShaderName;
};

/// A line through points of the world, for developers. Update shows what has changed.
class ZoDebugRender : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    explicit ZoDebugRender(std::string name = "tlinerender");
    ~ZoDebugRender() override;

    std::vector<vec3> PosList;
    engine::Ref<ZoTerrainDebugParam> Param; // how the line looks; a plain green one without
    // Kept for scripts.
    std::vector<std::int32_t> IndexList;
    engine::Color Color{0, 1, 0, 1};
    float Width = 0.02f;

    engine::LineRenderer* LineRender() const;
    engine::LineRenderer* CreateLineRender();
    std::string GetShaderName() const;
    /// Adds a point when there is none of that number.
    void SetPoint(int index, const vec3& pos);
    void ChangeColor(const engine::Color& color);
    virtual void Update();
    virtual void Destroy();

    static bool IsDebug(std::int32_t tflag, DEBUG_FLAG flag);

private:
    std::string mName;
    engine::Ref<engine::LineRenderer> mLineRender;
};

/// Holds the drawing of something that is copied: no copy has one, nor what takes over another value.
template <class T>
class OwnDrawing
{
public:
    OwnDrawing() = default;
    OwnDrawing(const OwnDrawing&) {}
    OwnDrawing& operator=(const OwnDrawing&)
    {
        Clear();
        return *this;
    }
    ~OwnDrawing() { Clear(); }

    T* Get() const { return mDrawing; }
    T& Make()
    {
        if (!mDrawing)
            mDrawing = engine::Make<T>();
        return *mDrawing;
    }
    void Clear()
    {
        if (mDrawing)
            mDrawing->Destroy();
        mDrawing = nullptr;
    }

private:
    engine::Ref<T> mDrawing;
};
