// A page of squares. Its outline is black in the file, and ink on the paper.
vec4 paint()
{
    const vec3 ink = vec3(0.23, 0.14, 0.31);
    vec4 square = texture(_MainTex, uv);
    return vec4(max(square.r, max(square.g, square.b)) < 0.01 ? ink * square.a : square.rgb, square.a) * color;
}
