#pragma once

#include "ui/dialog/object/zodlgobjectbase.h"

/// The setting of a built-in dialog. When the layout has another kind, it gives an empty one: the dialog then shows
/// nothing, but still leads the client on.
template <class T>
engine::Ref<T> SettingOrEmpty(const ZoDlgObjectBase& dialog)
{
    T* const setting = dialog.Wrapped<T>();
    return setting ? engine::Ref<T>(setting) : engine::Make<T>();
}
