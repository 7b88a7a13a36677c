queue    3000
texture  _MainTex
color    _TintColor 1 1 1 1
float    _Process 1          # the size of the picture
texture  _dissoveTex
float    _dissoveFactor 0    # what is darker than this in that texture is gone
float    _NearFade 0         # so many metres from the camera it begins to fade
float    _Closer 0           # so many metres nearer to the camera it counts as, so that the ground doesn't cut it off
vector   _ClipArea 0 0 0 0   # left, bottom, right, top in the world
keywords CLIP_AREA
