#pragma once

/// Whoever asks for paths on the navigation mesh.
class IDetourSender
{
public:
    virtual ~IDetourSender() = default;
    /// The polygons that it may walk on, as ZoDetourMan::SamplePolyFlags.
    virtual int GetMotionAilityFlags() = 0;
};
