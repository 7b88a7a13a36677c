#pragma once

#include "engine/core/object.h"

namespace engine
{

/// An object that came out of content. Each kind is a class of its own; its loader makes it from the file's bytes.
class Asset : public Object
{
public:
    /// Where the asset lies, such as "Assets/Resources/Config/x.txt"; empty for one made in code.
    const std::string& Path() const { return mPath; }
    void Path(std::string path) { mPath = std::move(path); }

    /// Frees what the asset can make or read again, such as glyphs or samples, and does so at its next use. The kinds
    /// that have such things override it.
    virtual void Unload() {}

private:
    std::string mPath;
};

} // namespace engine
