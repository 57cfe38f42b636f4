// The picture holds how deep each place is inside the letter. "extra" says how far the edge is moved out, how soft it is
// (both in pixels of the picture), and whether this is the face of the letter and not its outline or shadow.
uniform vec4 _FaceColor = vec4(1.0);

const float reach = 10.0;

vec4 paint()
{
    vec2 place = uv * vec2(textureSize(_MainTex, 0));
    float pixel = sqrt((dot(dFdx(place), dFdx(place)) + dot(dFdy(place), dFdy(place))) / 2.0);
    float depth = (texture(_MainTex, uv).a * 2.0 - 1.0) * reach + extra.x;
    float cover = clamp(depth / max(pixel, extra.y) + 0.5, 0.0, 1.0);
    return color * cover * mix(vec4(1.0), vec4(_FaceColor.rgb, 1.0) * _FaceColor.a, extra.z);
}
