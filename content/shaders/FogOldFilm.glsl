// An old film: brown, dark towards its corners, unsteady, with scratches and dust.
float Chance(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453); }
vec4 Paint() {
  float frame = floor(time * 18.0);
  vec2 shake = vec2(0.0, (Chance(vec2(frame, 1.0)) - 0.5) * 0.004);
  vec3 seen = texture(picture, uv + shake).rgb;
  float light = dot(seen, vec3(0.3, 0.59, 0.11));
  vec3 brown = mix(vec3(0.13, 0.08, 0.04), vec3(1.0, 0.91, 0.72), light);
  vec2 off = place - 0.5;
  float dark = 1.0 - dot(off, off) * 1.1;
  float flicker = 0.94 + 0.06 * Chance(vec2(frame, 2.0));
  float scratch = step(0.9985, Chance(vec2(floor(place.x * 400.0), frame))) * 0.35;
  float dust = step(0.9992, Chance(floor(place * vec2(90.0, 160.0)) + frame)) * 0.5;
  return vec4(clamp(brown * dark * flicker + scratch - dust, 0.0, 1.0), 1.0);
}
