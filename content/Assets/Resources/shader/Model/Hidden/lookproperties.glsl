queue    2400                      # as the model's own shader
keywords SCENE_COLOR_ON CULL_BLEND_ON
texture  _MainTex
vector   _CustomLightDir 0 0 0 0   # as the model's own
texture  _DyeTex black             # the model's own _ChannelTex, as here that is the pattern of a dissolve
color    _tintColor1 1 1 1 0
color    _tintColor2 1 1 1 0
