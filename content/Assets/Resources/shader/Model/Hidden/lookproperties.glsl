queue    2400                      # as the model's own shader
texture  _MainTex
vector   _CustomLightDir 0 0 0 0   # as the model's own
