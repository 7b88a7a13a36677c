#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace HttpProc
{

/// The headers of a request or an answer, in the order they were first added. Names compare without regard to case.
class WebHeaders
{
public:
    /// A repeated name adds its value to the earlier one. What cannot be a header is refused.
    bool Add(std::string_view name, std::string_view value);
    /// None: an empty text.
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
