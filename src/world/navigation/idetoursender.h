#pragma once

/// Somebody who asks ZoDetourMan for paths.
class IDetourSender
{
public:
    virtual ~IDetourSender() = default;
    /// The kinds of polygon that it may walk on, as flags of ZoDetourMan::SamplePolyFlags.
    virtual int GetMotionAilityFlags() = 0;
};
