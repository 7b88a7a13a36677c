#pragma once

#include "engine/core/object.h"

#include <functional>
#include <unordered_map>

namespace engine
{

/// Old objects and their copies.
using Copies = std::unordered_map<const Object*, Ref<Object>>;

/// Gives an object the described fields of another of the same class. References to copied objects point to the copies.
void CopyFields(Object& from, Object& to, const Copies& copies = {});

/// Every reference in the described fields, to be read or changed.
void VisitReferences(Object& object, const std::function<void(Ref<Object>&)>& visit);
/// Empties them; all else stays.
void DropReferences(Object& object);

} // namespace engine
