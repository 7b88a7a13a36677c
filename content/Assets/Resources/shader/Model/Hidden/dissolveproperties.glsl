texture  _ChannelTex gray
color    _DissolveColor 1 0.3 0 1
color    _DissolveBackColor 0 0 0 1
color    _BlendColor 0 0 0 0
float    _DissolveRandFactor 0
float    _DissolveUpDownFactor 0
float    _StartFactor 0.06
float    _ParamFactor 1.35
float    _Illuminate 20
keywords RANDOM TOP_2_BOTTOM BOTTOM_2_TOP
