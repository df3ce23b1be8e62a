// Sea, sand, grass and paths, with the shadow of the clouds. more: the place on the land.
uniform sampler2D _Ground;  // how much around a place is land, path, sand
uniform sampler2D _Noise;   // broad, fine, tufts
uniform sampler2D _FogDissolveMask;
uniform vec4 _FogMask;
uniform vec2 _Size;
uniform float _Clock;

vec3 Noise(vec2 at) { return texture(_Noise, (fract(at) * 256.0 + 0.5) / 257.0).rgb * 2.0 - 1.0; }
float Open(vec2 at) { return texture(_FogDissolveMask, (at - _FogMask.xy) / _FogMask.zw).a; }

vec4 Paint() {
  vec2 at = more;
  float open = Open(at);
  if (open < 0.004) return vec4(0.90, 0.945, 1.0, 1.0);  // clouds lie here

  vec3 ground = texture(_Ground, at / _Size).rgb;
  float broad = Noise(at / 5.7).r, wide = Noise(at / 21.0 + 0.37).r;
  vec3 near = Noise(at / 4.0);
  float height = ground.r - 0.5 + broad * 0.10;

  vec3 sea = mix(vec3(0.165, 0.592, 0.894), vec3(0.561, 0.890, 0.969), smoothstep(-0.5, -0.02, height));
  float ripple = sin(at.x * 3.9 + at.y * 12.0 + near.g * 5.0 + _Clock * 1.6);
  sea += 0.10 * smoothstep(0.75, 1.0, ripple);
  float swell = 0.012 * sin(_Clock * 1.1 + at.x * 0.8 + at.y * 0.6);
  float foam = exp(-pow((height + 0.03 + swell) / 0.022, 2.0)) +
               0.6 * exp(-pow((height + 0.13 + swell * 2.5 + 0.02 * sin(at.x * 2.0 + at.y)) / 0.014, 2.0));

  vec3 sand = mix(vec3(1.0, 0.941, 0.769), vec3(0.945, 0.812, 0.557), 0.35 + near.g * 0.35);
  vec3 grass = mix(vec3(0.647, 0.902, 0.514), vec3(0.373, 0.741, 0.384), 0.42 + wide * 0.75 + near.g * 0.12);
  grass = mix(grass, vec3(0.235, 0.612, 0.384), 0.4 * smoothstep(0.42, 0.60, near.b));
  vec3 dirt = mix(vec3(0.984, 0.890, 0.690), vec3(0.925, 0.796, 0.545), 0.5 + near.g * 0.4);
  float lawn = max(ground.r - ground.g - ground.b, 0.0);
  float path = ground.g / max(ground.g + lawn, 0.001) + broad * 0.07;
  grass = mix(grass, vec3(1.0, 0.965, 0.855), smoothstep(0.36, 0.40, path));
  grass = mix(grass, dirt, smoothstep(0.41, 0.45, path));

  float green = min(height - 0.20, 0.5 * (max(lawn, ground.g) - ground.b) - broad * 0.08);
  vec3 land = mix(sand, vec3(0.525, 0.788, 0.420), smoothstep(-0.015, 0.0, green) * (1.0 - smoothstep(0.2, 0.4, path)));
  land = mix(land, grass, smoothstep(0.0, 0.035, green));
  vec3 all = mix(sea, land, smoothstep(0.0, 0.02, height));
  all = mix(all, vec3(1.0), 0.85 * min(1.0, foam));

  float shadow = 1.0 - Open(at + vec2(-0.25, 0.45));
  all = mix(all, vec3(0.153, 0.251, 0.420), 0.32 * smoothstep(0.25, 0.75, shadow));
  return vec4(all, 1.0);
}
