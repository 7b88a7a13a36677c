#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

typedef struct pcre2_real_code_8 pcre2_code_8;

namespace engine
{

/// A Perl regular expression over UTF-8. Damaged text only fails to match; '.' stops at a line feed. Any thread.
class Regex
{
public:
    /// Throws std::invalid_argument for a wrong pattern.
    explicit Regex(std::string_view pattern, bool ignoresCase = false);
    ~Regex();
    Regex(const Regex&) = delete;
    Regex& operator=(const Regex&) = delete;

    /// The first match and its groups, as parts of the text; nothing when there is no match.
    std::optional<std::vector<std::string_view>> Find(std::string_view text) const;
    bool Matches(std::string_view text) const { return Find(text).has_value(); }
    /// The text with every match replaced. `with` is taken as it is, without references to groups.
    std::string Replace(std::string_view text, std::string_view with) const;

private:
    pcre2_code_8* mCode;
};

} // namespace engine
