# An aim indicator on a flat square: a shape with an outline, and a fill that grows from the start. Widths are metres.
name     Effect/Aim
queue    2390                 # after the map and before the characters, who stand on it
color    _BackColor 1 1 1 0.2
texture  _BackgroundTex
color    _FrontColor 1 0 0 0.4
color    _FrontBarColor 1 1 0 1
float    _FrontLength 0.1     # of the bar at the fill's front
float    _FrontSpeed 1        # pulses of that bar in a second
color    _ContourColor 1 0 0 1
float    _ContourWidth 0.05
color    _ContourGraColor 1 0 0 1
float    _ContourGraWidth 0.2 # over which it fades inwards
float    _Angle 90            # of the sector, in degrees
float    _RingMinWidth 0.25   # shares of the square's side
float    _RingMaxWidth 0.5
float    _Factor 0            # the fill, 0 to 1
float    _MeshXLen 1          # the node's scale; a template may add its own, so the placement is asked instead
float    _MeshZLen 1
keywords CIRCLE SECTOR SQUARE RING BACKGROUND_TEXTURE
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   off                   # or rising ground would swallow it
cull    none
[shared]
uniform sampler2D _BackgroundTex;
uniform vec4 _BackColor, _FrontColor, _FrontBarColor, _ContourColor, _ContourGraColor;
uniform float _FrontLength, _FrontSpeed, _ContourWidth, _ContourGraWidth;
uniform float _Angle, _RingMinWidth, _RingMaxWidth, _Factor;
[vertex]
out vec2 coordinates;
out vec2 size;
void main()
{
    coordinates = Coordinates;
    size = vec2(length(Placement()[0].xyz), length(Placement()[2].xyz));
    gl_Position = ToClip(WorldPosition());
}
[fragment]
in vec2 coordinates;
in vec2 size;
out vec4 result;

vec4 Over(vec4 below, vec4 color, float share)
{
    float above = color.a * clamp(share, 0.0, 1.0);
    float alpha = above + below.a * (1.0 - above);
    return vec4(mix(below.rgb, color.rgb, above / max(alpha, 1e-4)), alpha);
}

void main()
{
    vec2 place = (coordinates - 0.5) * size;
    // How far the place is from the start of the fill, how far the fill has to go, and how far from the outline.
    float along = length(place), whole = 0.5 * size.x, inside = whole - along;
#if defined(SQUARE)
    along = place.y;
    whole = 0.5 * size.y;
    inside = min(0.5 * size.x - abs(place.x), min(along, whole - along));
#elif defined(SECTOR)
    float toSide = radians(0.5 * _Angle) - atan(abs(place.x), place.y);
    inside = min(inside, along * sin(clamp(toSide, -1.57, 1.57)));
#elif defined(RING)
    along -= _RingMinWidth * size.x;
    whole = (_RingMaxWidth - _RingMinWidth) * size.x;
    inside = min(along, whole - along);
#endif
    float pixel = max(fwidth(inside), 1e-4);
    float behindFront = _Factor * whole - along;
    float filled = _Factor > 0.0 ? clamp(behindFront / pixel, 0.0, 1.0) : 0.0;
    float pulse = 0.75 + 0.25 * sin(6.283 * _FrontSpeed * GameTime.x);

    result = _BackColor;
#ifdef BACKGROUND_TEXTURE
    result *= texture(_BackgroundTex, coordinates);
#endif
    result = Over(result, _FrontColor, filled);
    result = Over(result, _FrontBarColor, filled * pulse * (1.0 - behindFront / max(_FrontLength, 1e-4)));
    result = Over(result, _ContourGraColor, 1.0 - inside / max(_ContourGraWidth, 1e-4));
    result = Over(result, _ContourColor, (_ContourWidth - inside) / pixel + 0.5);
    result.a *= clamp(inside / pixel + 0.5, 0.0, 1.0);
}
