// One puff of the clouds, with a few lobes around. more: its middle in the picture of what is open. It shrinks and rises as
// they open there.
uniform sampler2D _FogDissolveMask;

vec4 Paint() {
  float open = smoothstep(0.08, 0.9, texture(_FogDissolveMask, more).a);
  if (open >= 0.999) return vec4(0.0);
  vec2 drift = vec2(color.r - 0.5, 0.35) * open * 0.5;
  vec2 at = (uv * 2.0 - 1.0 - drift) / (1.0 - open * 0.5);
  float lobe = abs(sin(atan(at.y, at.x) * 3.5 + color.r * 9.0));  // 0 where two meet
  float far = length(at) / (0.9 + 0.1 * sqrt(lobe));
  if (far >= 1.0) return vec4(0.0);
  // Lit from the upper left, blue in the shade, with a thin line where it lies over the next one.
  float light = 0.5 + 0.42 * at.y - 0.24 * at.x - 0.16 * (1.0 - smoothstep(0.0, 0.5, lobe)) * smoothstep(0.55, 1.0, far);
  vec3 white = mix(vec3(0.66, 0.74, 0.95), vec3(0.93, 0.95, 1.0), smoothstep(-0.02, 0.42, light));
  white = mix(white, vec3(1.0), smoothstep(0.40, 0.72, light));
  white = mix(white, vec3(0.70, 0.77, 0.95), 0.5 * smoothstep(0.90, 0.97, far) * smoothstep(1.1, 0.5, light));
  float alpha = (1.0 - smoothstep(0.96, 1.0, far)) * (1.0 - smoothstep(0.45, 1.0, open));
  return vec4(white, 1.0) * alpha;
}
