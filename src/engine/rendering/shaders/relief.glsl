uniform sampler2D _Normal;

// A surface that faces `up`, with the relief of its normal map: red leans to the right of that picture, green to its
// top. Neighbouring pixels tell how it lies on the surface, so a model needs no tangents. `sight` leads from the camera
// to the surface.
vec3 Relief(vec3 up, vec3 sight, vec2 at)
{
#ifdef RELIEF_ON
    vec3 lean = texture(_Normal, at).xyz * 2.0 - 1.0, x = dFdx(sight), y = dFdy(sight);
    vec2 atX = dFdx(at), atY = dFdy(at);
    float area = atX.x * atY.y - atY.x * atX.y;
    if (abs(area) < 0.005 * (dot(atX, atX) + dot(atY, atY)) + 1e-8) // the picture is drawn out to a line or a point
        return up;
    float side = sign(area);
    vec3 right = (x * atY.y - y * atX.y) * side, top = (y * atX.x - x * atY.x) * side;
    vec3 bent = lean.x * right / max(length(right), 1e-12) + lean.y * top / max(length(top), 1e-12);
    up = normalize(up * max(lean.z, 0.05) + bent);
#endif
    return up;
}
