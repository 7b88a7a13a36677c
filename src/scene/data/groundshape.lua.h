/*
 * Lists for scripts the members of a class that is built on GroundShape; the properties go through
 * its getters and setters, so a size changed by a script also rebuilds the box.
 */
#pragma once

#include "scene/data/groundshape.h"
#include "script/class.h"

/// Offers scripts the shape of a region or an area.
template <class T>
void DescribeGroundShape(script::Members<T>& c)
{
    using script::pick;
    c.Field("RegionShape", &T::RegionShape);
    c.Property("Position", pick<>(&T::Position), pick<const engine::vec3&>(&T::Position));
    c.Property("Radius", pick<>(&T::Radius), pick<float>(&T::Radius));
    c.Property("Length", pick<>(&T::Length), pick<float>(&T::Length));
    c.Property("Width", pick<>(&T::Width), pick<float>(&T::Width));
    c.Property("MinHeight", pick<>(&T::MinHeight), pick<float>(&T::MinHeight));
    c.Property("MaxHeight", pick<>(&T::MaxHeight), pick<float>(&T::MaxHeight));
    c.Property("LstPoints", pick<>(&T::LstPoints), pick<const std::vector<engine::vec2>&>(&T::LstPoints));
    c.Operation("Is2DRegion", &T::Is2DRegion);
    c.Operation("SetScaleValue", &T::SetScaleValue);
    // GroundShape has no IsPointIn of its own, so T has to supply it.
    c.Operation("IsPointIn", &T::IsPointIn);
}
