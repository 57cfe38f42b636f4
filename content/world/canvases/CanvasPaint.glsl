// A picture on a sheet, which only gives its shape.
uniform sampler2D _Picture;
uniform vec4 _PicturePlace = vec4(1, 1, 0, 0);

vec4 paint()
{
    return texture(_Picture, uv * _PicturePlace.xy + _PicturePlace.zw) * color * texture(_MainTex, uv).a;
}
