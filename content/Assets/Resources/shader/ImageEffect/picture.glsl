// What every image effect's fragment part begins with.
uniform sampler2D _MainTex; // the picture so far
in vec2 at;
out vec4 result;

float Brightness(vec3 color)
{
    return dot(color, vec3(0.299, 0.587, 0.114));
}

/// The mean along a stretch from here.
vec4 Streaked(sampler2D picture, vec2 from, vec2 way)
{
    const int STEPS = 12;
    vec4 sum = vec4(0);
    for (int i = 0; i < STEPS; ++i)
        sum += texture(picture, from + way * float(i) / float(STEPS));
    return sum / float(STEPS);
}
