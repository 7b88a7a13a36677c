// For the looks that draw the model itself. It stands in [shared].
#include "surface.glsl"

#ifdef FRAGMENT
#include "../../Scene/scenelight.glsl"
#include "../daylight.glsl"
#include "../dyes.glsl"
uniform sampler2D _DyeTex;

// The model's own colour, lit as on its own materials.
vec3 Body()
{
    vec3 up = normalize(normal), toEye = normalize(CameraPosition.xyz - position);
    vec3 light = Daylight(up, ToSun(), toEye, Lit(position, up));
    vec3 color = Dyed(texture(_MainTex, coordinates).rgb, texture(_DyeTex, coordinates).rgb);
    return Tinted(color * paint.rgb * light);
}
#endif
