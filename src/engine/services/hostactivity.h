#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine
{

/// What crosses to the phone's application and back; monostate is none.
using HostValue =
    std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string, std::vector<std::byte>>;

struct HostError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// The phone's application around the engine, with the publisher's package in it. A call answers at once; what takes
/// longer comes back as a message. Main thread, except Send.
class HostActivity
{
public:
    virtual ~HostActivity() = default;

    /// Null where there is none.
    static HostActivity* Current();
    static void Current(std::unique_ptr<HostActivity> activity);

    /// An unknown method or wrong arguments throw HostError.
    virtual HostValue Call(std::string_view method, std::span<const HostValue> arguments) = 0;

    /// The same with an answer of one kind: bool, int, long or text, or none of interest. Another kind throws.
    template <class R = void, class... A>
    R Ask(std::string_view method, const A&... arguments)
    {
        const std::vector<HostValue> values{HostValue(arguments)...};
        HostValue answer = Call(method, values);
        if constexpr (std::is_void_v<R>)
            return;
        else
        {
            if constexpr (std::is_same_v<R, std::int64_t>)
                if (const auto* number = std::get_if<std::int32_t>(&answer))
                    return *number;
            if constexpr (std::is_same_v<R, std::string>)
                if (std::holds_alternative<std::monostate>(answer))
                    return {};
            if (R* value = std::get_if<R>(&answer))
                return std::move(*value);
            throw HostError(std::string(method) + " answers something else");
        }
    }

    /// Runs the operation of that name on the components of the named node at the start of the next frame. Any thread.
    static void Send(std::string node, std::string handler, std::optional<std::string> text);
    /// Inside such an operation: false when its empty text stands for none.
    static bool MessageHasText();
};

} // namespace engine
