# Painted wood in a light of its own: the same in every map and weather.
name     Model/Toy
texture  _MainTex
[pass Base]
[shared]
uniform sampler2D _MainTex;
[vertex]
out vec3 position;
out vec2 coordinates;
void main()
{
    vec3 place = WorldPosition();
    position = place - CameraPosition.xyz;
    coordinates = Coordinates;
    gl_Position = ToClip(place);
}
[fragment]
in vec3 position;
in vec2 coordinates;
out vec4 result;

const vec3 TO_LAMP = normalize(vec3(-0.45, 0.75, -0.75));

void main()
{
    vec3 face = normalize(cross(dFdx(position), dFdy(position))); // each triangle is flat
    face *= -sign(face.z);                                         // and is seen along z
    float light = dot(face, TO_LAMP);
    vec3 paint = texture(_MainTex, coordinates).rgb;
    result = vec4(paint * (0.62 + 0.45 * max(light, 0.0)) + 0.25 * pow(max(light, 0.0), 24.0), 1);
}
