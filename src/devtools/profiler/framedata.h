#pragma once

#include <string>

class ZoEditTextFile;

/// One frame of one run of the effect profiler. Only the frame rate is measured.
struct FrameData
{
    static constexpr char _Key_Path[] = "Path", _Key_Verts[] = "Verts", _Key_Triangles[] = "Triangles",
                          _Key_Memory[] = "Memory", _Key_Fps[] = "Fps", _Key_DrawCalls[] = "DrawCalls",
                          _Key_Num[] = "Num";

    std::string Path; // "Sparks_Num_3"
    int Verts = 0, Triangles = 0, Memory = 0;
    float Fps = 0;
    int DrawCalls = 0;
    int Num = 0; // how many copies of the effect are shown

    void EditSave(ZoEditTextFile& file) const;
    void EditLoad(ZoEditTextFile& file);
};

/// What a ZoEffectProfilerAction knows of its effect.
struct ZoEffectFrameData
{
    static constexpr int BASE_BATCHES = 1, BASE_TRIANGLES = 18;
    static constexpr char _Key_Path[] = "Path", _Key_MaxTrianglesTime[] = "MaxTrianglesTime",
                          _Key_Triangles[] = "Triangles", _Key_Memory[] = "Memory",
                          _Key_MaxDrawCallsTime[] = "MaxDrawCallsTime", _Key_DrawCalls[] = "DrawCalls",
                          _Key_ParticalCount[] = "ParticalCount";

    std::string Path;
    int Triangles = 0;
    float MaxTrianglesTime = 0;
    float ParticalCount = 0; // the number of particle systems
    int DrawCalls = 0;
    float MaxDrawCallsTime = 0;
    int Num = 0;

    /// Sets all numbers but Num to 0; the path stays.
    void Clear();
    void EditSave(ZoEditTextFile& file) const;
    void EditLoad(ZoEditTextFile& file);
};
