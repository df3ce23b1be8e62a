// The sprite is how strong it is; the picture behind it is looked up a little to the side.
uniform sampler2D _SceneColor;

vec4 Paint() {
  vec2 right = dFdx(uv) * 3.0, up = dFdy(uv) * 3.0;
  float here = texture(picture, uv).a * color.a;
  vec2 slope = vec2(texture(picture, uv + right).a - texture(picture, uv - right).a,
                    texture(picture, uv + up).a - texture(picture, uv - up).a);
  vec2 shimmer = vec2(sin(place.y * 160.0 + time * 9.0), cos(place.x * 130.0 + time * 7.0)) * 0.0022 * here;
  vec2 bent = place - slope * 0.045 * color.a + shimmer;
  return vec4(texture(_SceneColor, bent).rgb, 1.0) * smoothstep(0.0, 0.06, here);
}
