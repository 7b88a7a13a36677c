/*
 * Offers preferences to scripts: constructing the static object at program start hands over
 * Describe, which enters the functions by name.
 */
#include "engine/core/preferences.h"

#include "script/class.h"

namespace
{

using engine::Preferences;

void Describe(script::Members<Preferences>& c)
{
    // A function pointer carries no default arguments, so those of the header are repeated here.
    c.Operation("GetInt", &Preferences::GetInt, script::Default(0));
    c.Operation("GetFloat", &Preferences::GetFloat, script::Default(0.0f));
    c.Operation("GetText", &Preferences::GetText, script::Default(std::string()));
    c.Operation("SetInt", &Preferences::SetInt);
    c.Operation("SetFloat", &Preferences::SetFloat);
    c.Operation("SetText", &Preferences::SetText);
    c.Operation("Save", &Preferences::Save);
}
const script::Class<Preferences> offeredPreferences("Preferences", Describe);

} // namespace
