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

/// A value that goes to the phone's application or comes back. monostate stands for no value.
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

    /// The application that is in use; null where there is none.
    static HostActivity* Current();
    static void Current(std::unique_ptr<HostActivity> activity);

    /// Calls a method of the application. An unknown method or wrong arguments throw HostError.
    virtual HostValue Call(std::string_view method, std::span<const HostValue> arguments) = 0;

    /// Calls a method and gives its answer as a bool, int, long or text, or none at all. An answer of another kind
    /// throws.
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

    /// Sends a message from the application: at the start of the next frame the operation `handler` runs on the
    /// components of that node. Any thread may call it.
    static void Send(std::string node, std::string handler, std::optional<std::string> text);
    /// Whether the message that is being handled has a text. Without one its operation gets an empty text.
    static bool MessageHasText();
};

} // namespace engine
