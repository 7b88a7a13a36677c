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

/// Which kind of hidden shapes of the running scene to draw for developers.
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
    float Size = 0; // half the side of the square that is drawn, in metres
    std::string ShaderName;
};

/// Draws a line through points of the world, for developers. Changed points show after the next Update.
class ZoDebugRender : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    explicit ZoDebugRender(std::string name = "tlinerender");
    ~ZoDebugRender() override;

    std::vector<vec3> PosList;
    engine::Ref<ZoTerrainDebugParam> Param; // how the line looks; without it, plain green
    // Only stored, for scripts that need them.
    std::vector<std::int32_t> IndexList;
    engine::Color Color{0, 1, 0, 1};
    float Width = 0.02f;

    engine::LineRenderer* LineRender() const;
    /// The renderer of the line; makes it at the first call.
    engine::LineRenderer* CreateLineRender();
    std::string GetShaderName() const;
    /// Moves the point with this number. A number beyond the last one adds a point.
    void SetPoint(int index, const vec3& pos);
    void ChangeColor(const engine::Color& color);
    virtual void Update();
    virtual void Destroy();

    /// Whether the flags in `tflag` include this one.
    static bool IsDebug(std::int32_t tflag, DEBUG_FLAG flag);

private:
    std::string mName;
    engine::Ref<engine::LineRenderer> mLineRender;
};

/// Holds an object's debug drawing. Copies of the object start without a drawing, and an object that is assigned to
/// loses its own.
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
