#pragma once

#include "engine/core/counted.h"

#include <string>
#include <string_view>

namespace engine
{

/// A block of bytes that never changes. Several owners may hold it, on any thread.
class SharedBytes : public Counted
{
public:
    explicit SharedBytes(std::string content) : mContent(std::move(content)) {}

    std::size_t Size() const { return mContent.size(); }
    const char* Data() const { return mContent.data(); }
    std::string_view Text() const { return mContent; }

private:
    const std::string mContent;
};

} // namespace engine
