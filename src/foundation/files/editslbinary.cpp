/*
 * Saves and loads single values through the writer or reader of a ZoBinaryFile. The typed
 * functions hand their value to Save or Load, which use the same RecordWriter and RecordReader for
 * each type; LoadString alone goes straight to the reader. Without a file, or without the writer
 * or reader that is needed, saving does nothing and loading gives a fallback.
 */
#include "foundation/files/editslbinary.h"

#include "foundation/recordfields.h"
#include "script/hook.h"
#include "world/geometry/aabb.h"

namespace
{

template <class T>
void Save(ZoBinaryFile* file, const T& value)
{
    // A temporary RecordWriter is built on the file's writer and called at once; the name is null
    // because the value stands alone.
    if (file && file->Writer())
        RecordWriter (*file->Writer())(nullptr, const_cast<T&>(value)); // a writer only reads it
}

// `value` is both the fallback and the place that is read into, so without a reader it comes back
// unchanged. Left out, it is value-initialized: false for a bool.
template <class T>
T Load(ZoBinaryFile* file, T value = {})
{
    if (file && file->Reader())
        RecordReader (*file->Reader())(nullptr, value);
    return value;
}

} // namespace

void EditSLBinary::SaveString(ZoBinaryFile* file, const std::string& text)
{
    HOOK_VOID(file, text);
    Save(file, text);
}

std::string EditSLBinary::LoadString(ZoBinaryFile* file)
{
    HOOK(file);
    std::string text; // unlike the text of a record, one that is cut off gives what there is
    if (file && file->Reader())
        file->Reader()->ReadCountedText(text);
    return text;
}

void EditSLBinary::SaveBool(ZoBinaryFile* file, bool value)
{
    HOOK_VOID(file, value);
    Save(file, value);
}

bool EditSLBinary::LoadBool(ZoBinaryFile* file)
{
    HOOK(file);
    return Load<bool>(file);
}

void EditSLBinary::SaveVector3(ZoBinaryFile* file, const engine::vec3& value)
{
    HOOK_VOID(file, value);
    Save(file, value);
}

engine::vec3 EditSLBinary::LoadVector3(ZoBinaryFile* file)
{
    HOOK(file);
    return Load(file, engine::vec3(0));
}

void EditSLBinary::SaveColor(ZoBinaryFile* file, const engine::Color& value)
{
    HOOK_VOID(file, value);
    Save(file, value);
}

engine::Color EditSLBinary::LoadColor(ZoBinaryFile* file)
{
    HOOK(file);
    // White is what a caller gets when there is no reader.
    return Load(file, engine::WHITE);
}

void EditSLBinary::SaveQuaternion(ZoBinaryFile* file, const engine::quat& value)
{
    HOOK_VOID(file, value);
    Save(file, value);
}

engine::quat EditSLBinary::LoadQuaternion(ZoBinaryFile* file)
{
    HOOK(file);
    // Without a reader this gives the identity, which is a valid rotation, where a quaternion of
    // zeros would not be.
    return Load(file, engine::IDENTITY);
}

void EditSLBinary::SaveAABB(ZoBinaryFile* file, const AABB& value)
{
    HOOK_VOID(file, value);
    Save(file, value);
}

AABB EditSLBinary::LoadAABB(ZoBinaryFile* file)
{
    HOOK(file);
    return Load<AABB>(file);
}

void EditSLBinary::SaveBounds(ZoBinaryFile* file, const engine::Box& value)
{
    HOOK_VOID(file, value);
    Save(file, value);
}

engine::Box EditSLBinary::LoadBounds(ZoBinaryFile* file)
{
    HOOK(file);
    return Load<engine::Box>(file);
}
