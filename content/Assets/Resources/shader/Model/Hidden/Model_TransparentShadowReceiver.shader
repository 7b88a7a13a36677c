name     Hidden/Model_TransparentShadowReceiver
queue    2450

[pass Base]
# Nothing but the shadows that fall on it.
blend    sourceAlpha oneMinusSourceAlpha
depth    read

[vertex]
out vec3 position, normal;

void main()
{
    position = WorldPosition();
    normal = WorldNormal();
    gl_Position = ToClip(position);
}

[fragment]
uniform vec4 _UIShadowColor;
in vec3 position, normal;
out vec4 result;

void main()
{
    float shaded = (1.0 - Lit(position, normalize(normal))) / max(ShadowInfo.x, 0.01);
    result = vec4(_UIShadowColor.rgb, _UIShadowColor.a * shaded);
}
