#pragma once

/// What frames have asked of the graphics library so far: in all, and to draw something.
inline int graphicsCalls = 0, drawCalls = 0;
