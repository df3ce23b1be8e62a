// What lies under closed clouds isn't seen between their puffs. more: the place on the land.
uniform sampler2D _FogDissolveMask;
uniform vec4 _FogMask;

vec4 Paint() {
  float open = texture(_FogDissolveMask, (more - _FogMask.xy) / _FogMask.zw).a;
  return vec4(0.90, 0.945, 1.0, 1.0) * (1.0 - smoothstep(0.0, 0.12, open));
}
