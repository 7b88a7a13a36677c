queue    2400                      # as the model's own shader
keywords SCENE_COLOR_ON CULL_BLEND_ON
texture  _MainTex
vector   _CustomLightDir 0 0 0 0   # as the model's own
