name     Model/Character
queue    2400                      # after the map, so that the block outline knows what hides the figure
#include "figure.glsl"
#include "outlines.glsl"
