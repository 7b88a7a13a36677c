#include "script/hook.h"

namespace script
{

Hook* Hook::first = nullptr;

Hook::Hook(std::string_view text, Flag& operationFlag) : signature(text), flag(operationFlag), next(first)
{
    first = this;
}

// Without a machine no flag is ever set, so none of these is reached.
void TakeResult(const std::type_info&, void*) {}

int HookedCall::Enter(Hook&, bool, std::initializer_list<Argument>)
{
    return 0;
}

void HookedCall::RunScript() {}

void HookedCall::Finish() noexcept {}

} // namespace script
