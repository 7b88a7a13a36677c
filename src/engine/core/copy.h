#pragma once

#include "engine/core/object.h"

#include <functional>
#include <unordered_map>

namespace engine
{

/// The copy of each copied object, by the original.
using Copies = std::unordered_map<const Object*, Ref<Object>>;

/// Copies the described fields of one object to another of the same class. References to objects in `copies` then point
/// to their copies.
void CopyFields(Object& from, Object& to, const Copies& copies = {});

/// Visits every reference in the described fields. The visitor may change it.
void VisitReferences(Object& object, const std::function<void(Ref<Object>&)>& visit);
/// Empties every reference in the described fields. Other fields stay.
void DropReferences(Object& object);

} // namespace engine
