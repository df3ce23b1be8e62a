// One puff of the clouds. more: its middle in the picture of what is open. It shrinks and rises as they open there.
uniform sampler2D _FogDissolveMask;

vec4 Paint() {
  float open = smoothstep(0.08, 0.9, texture(_FogDissolveMask, more).a);
  if (open >= 0.999) return vec4(0.0);
  vec2 drift = vec2(color.r - 0.5, 0.35) * open * 0.5;
  vec2 at = (uv * 2.0 - 1.0 - drift) / (1.0 - open * 0.5);
  float far = length(at);
  if (far >= 1.0) return vec4(0.0);
  float light = 0.5 + 0.425 * at.y - 0.15 * at.x;
  vec3 white = mix(vec3(0.624, 0.765, 0.941), vec3(1.0), smoothstep(0.05, 0.74, light));
  float alpha = (1.0 - smoothstep(0.86, 1.0, far)) * (1.0 - smoothstep(0.45, 1.0, open));
  return vec4(white, 1.0) * alpha;
}
