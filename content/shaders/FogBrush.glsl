// An open place in the clouds. more.x below 0: only where the brush is stronger than that.
vec4 Paint() {
  float strength = texture(picture, uv).a;
  float edge = abs(more.x) > 0.001 ? clamp((more.x + strength) / abs(more.x), 0.0, 1.0) : 1.0;
  return color * strength * edge;
}
