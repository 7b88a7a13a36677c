# From the camera that a cut-scene leaves at 0 to the one that it goes to at 1.
name    ImageEffect/SequencerDissolve
texture _MainTex
texture _SecondTex black
float   _Alpha 1
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform sampler2D _SecondTex;
uniform float _Alpha;
void main()
{
    result = mix(texture(_SecondTex, at), texture(_MainTex, at), _Alpha);
}
