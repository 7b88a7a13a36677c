#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/sharedbytes.h"

namespace engine
{

/// A file's bytes, unchanged. The content can be held without the asset.
class TextAsset : public Asset
{
public:
    explicit TextAsset(Ref<SharedBytes> content) : mContent(std::move(content)) {}

    const Ref<SharedBytes>& Content() const { return mContent; }
    std::string_view Text() const { return mContent->Text(); }

private:
    Ref<SharedBytes> mContent;
};

} // namespace engine
