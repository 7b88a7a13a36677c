# As Character, without what marks a figure: it goes with its rider.
name     Model/Mount
queue    2401                      # after the riders' block outlines, which would show through it
#include "figure.glsl"
