#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace HttpProc
{

/// The headers of a request or an answer, in the order in which they were first added. The case of their names doesn't
/// count.
class WebHeaders
{
public:
    /// Adds a header. When the name is there already, the value is added to the earlier one. False for text that can't
    /// be a header.
    bool Add(std::string_view name, std::string_view value);
    /// The value of a header; empty when there is none.
    std::string Get(std::string_view name) const;
    bool Contains(std::string_view name) const { return Find(name) != mAll.size(); }
    void Clear() { mAll.clear(); }

    auto begin() const { return mAll.begin(); }
    auto end() const { return mAll.end(); }

private:
    std::size_t Find(std::string_view name) const;

    std::vector<std::pair<std::string, std::string>> mAll;
};

} // namespace HttpProc
