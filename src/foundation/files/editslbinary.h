#pragma once

#include "engine/core/math.h"

#include <string>

class AABB;
class ZoBinaryFile;

/// Saves and loads those values of record files that take more than one number. Without a file open for writing a Save
/// writes nothing; without one open for reading a Load gives a plain value.
class EditSLBinary
{
public:
    /// A text stands behind its length in bytes, which takes four bytes.
    static void SaveString(ZoBinaryFile* file, const std::string& text);
    static std::string LoadString(ZoBinaryFile* file);
    /// A bool takes four bytes.
    static void SaveBool(ZoBinaryFile* file, bool value);
    static bool LoadBool(ZoBinaryFile* file);
    static void SaveVector3(ZoBinaryFile* file, const engine::vec3& value);
    static engine::vec3 LoadVector3(ZoBinaryFile* file);
    static void SaveColor(ZoBinaryFile* file, const engine::Color& value);
    static engine::Color LoadColor(ZoBinaryFile* file);
    static void SaveQuaternion(ZoBinaryFile* file, const engine::quat& value);
    static engine::quat LoadQuaternion(ZoBinaryFile* file);
    static void SaveAABB(ZoBinaryFile* file, const AABB& value);
    static AABB LoadAABB(ZoBinaryFile* file);
    static void SaveBounds(ZoBinaryFile* file, const engine::Box& value);
    static engine::Box LoadBounds(ZoBinaryFile* file);
};
