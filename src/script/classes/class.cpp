/*
 * Files the members that scripts see of a class under their name and use, so that forms sharing
 * both end up in one entry. CallbackName and Constants offer themselves as soon as they are
 * constructed. Their members are filled in later by the describe hook, which gets a plain
 * ClassInfo and, for Constants, casts it back to reach the list.
 */
#include "script/class.h"

#include <algorithm>

namespace script
{

void MemberList::Enter(const char* name, Member::Use use, Member* member)
{
    member->owner = &mInfo;
    member->first = use == Member::Use::CONSTRUCTOR ? 2 : 1; // after the class's table
    auto& entries = mInfo.description->entries;
    auto entry = std::find_if(entries.begin(), entries.end(),
                              [&](const auto& other) { return other->use == use && other->name == name; });
    if (entry == entries.end())
        entry = entries.insert(entry, std::make_unique<Description::Entry>(Description::Entry{name, use, {}}));
    (*entry)->forms.push_back(member);
}

void MemberList::Raw(const char* name, int (*run)(lua_State*))
{
    struct RawForm : Member
    {
        int (*function)(lua_State*);
    };
    auto* const form = new RawForm;
    form->function = run;
    // The hook captures nothing, so the function travels in the form and is found again by the
    // cast.
    form->run = [](lua_State* L, const Member& member) { return static_cast<const RawForm&>(member).function(L); };
    Enter(name, Member::Use::OPERATION, form);
}

CallbackName::CallbackName(const char* fullName) : ClassInfo{&typeid(CallbackName), Holding::RECORD}
{
    describe = [](ClassInfo& info) { Members<CallbackName>(info).Maker([](const Function& f) { return f; }); };
    Offer(*this, fullName);
}

Constants::Constants(const char* fullName, List list) : ClassInfo{&typeid(Constants), Holding::RECORD}, mList(list)
{
    describe = [](ClassInfo& info)
    {
        MemberList members(info);
        static_cast<Constants&>(info).mList(members);
    };
    Offer(*this, fullName);
}

} // namespace script
