// Drops that run together: each is a soft spot, and water is where there are enough of them.
vec4 Paint() {
  vec2 dot = 1.0 / vec2(textureSize(picture, 0));
  float here = texture(picture, uv).a;
  float water = smoothstep(0.46, 0.54, here);
  if (water <= 0.0) return vec4(0.0);
  float above = texture(picture, uv + vec2(0.0, 9.0) * dot).a;
  float higher = texture(picture, uv + vec2(0.0, 34.0) * dot).a;
  vec3 deep = mix(vec3(0.120, 0.510, 0.900), vec3(0.330, 0.780, 0.980), 1.0 - smoothstep(0.4, 0.9, higher));
  deep += 0.05 * sin(uv.x * 60.0 + uv.y * 34.0 + time * 2.0);
  float foam = 1.0 - smoothstep(0.66, 0.87, above / min(here, 0.6));  // on top, but not down along the walls
  vec3 all = mix(deep, vec3(0.900, 0.985, 1.0), foam);
  return vec4(all, 1.0) * water * 0.93;
}
