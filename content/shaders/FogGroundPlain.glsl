// The same land as FogGround paints, for weak phones: without what is strewn and grows there. more: the place on the land.
// Grass lies higher than sand: below each edge that looks towards us there is a bank of earth.
#include FogLand

// A tuft of three blades here and there, or, in y, a pebble.
vec2 TuftAndPebble(vec2 at) {
  const float kCells = 1.35;  // a unit
  vec2 grid = at * kCells, cell = floor(grid);
  float any = fract(sin(dot(cell, vec2(12.99, 78.23))) * 4375.85);
  if (any < 0.66) return vec2(0.0);
  vec2 from = (fract(grid) - 0.5) / kCells - (vec2(fract(any * 31.0), fract(any * 57.0)) - 0.5) * 0.3;
  float tuft = 0.0;
  for (int i = -1; i <= 1; ++i) {
    float side = float(i);
    float wide = 0.034 * (1.0 - from.y / (0.18 - 0.05 * abs(side)));
    tuft = max(tuft, smoothstep(0.0, 0.012, wide - abs(from.x - side * (0.035 + 0.5 * from.y))) * step(0.0, from.y));
  }
  return vec2(tuft, 1.0 - smoothstep(0.8, 1.0, length(from / vec2(0.075, 0.05))));
}

vec4 Paint() {
  vec2 at = more;
  float open = Open(at);
  if (open < 0.004) return vec4(0.90, 0.945, 1.0, 1.0);  // clouds lie here

  vec3 ground = texture(_Ground, at / _Size).rgb;
  float wide = Noise(at / 21.0 + 0.37).r;
  vec3 near = Noise(at / 4.0);
  float height = (ground.r - 0.5) * 1.25 + near.g * 0.004;
  float green = (ground.g - 0.5) * 0.5 + near.g * 0.004;
  float flatness = ground.b;

  vec3 sea = mix(vec3(0.18, 0.56, 0.89), vec3(0.26, 0.74, 0.945), smoothstep(-0.5, -0.22, height));
  sea = mix(sea, vec3(0.56, 0.91, 0.94), smoothstep(-0.24, -0.05, height));
  float ripple = sin(at.x * 3.9 + at.y * 12.0 + near.g * 5.0 + _Clock * 1.6);
  sea += 0.07 * smoothstep(0.86, 1.0, ripple);
  float swell = 0.012 * sin(_Clock * 1.1 + at.x * 0.8 + at.y * 0.6);
  float foam = exp(-pow((height + 0.03 + swell) / 0.022, 2.0)) +
               0.6 * exp(-pow((height + 0.13 + swell * 2.5 + 0.02 * sin(at.x * 2.0 + at.y)) / 0.014, 2.0));

  vec2 small = TuftAndPebble(at);
  vec3 sand = mix(vec3(1.0, 0.914, 0.706), vec3(0.937, 0.788, 0.557), 0.3 + wide * 0.5);
  sand = mix(sand, vec3(0.84, 0.66, 0.44), 0.5 * (1.0 - smoothstep(0.02, 0.12, height)));  // wet
  sand = mix(sand, vec3(0.82, 0.65, 0.46), 0.55 * small.y);

  // A path lies lower: below grass there is a low side of earth. A pale seam runs around it.
  vec3 lawn = texture(_Lawn, at / _Size).rgb;
  lawn *= 1.0 - 0.07 * smoothstep(-0.4, 0.5, wide);
  vec3 grass = mix(lawn, lawn * vec3(0.62, 0.80, 0.66), 0.75 * small.x);
  float lit = texture(_Ground, (at + vec2(-0.05, 0.20)) / _Size).b;
  vec3 dirt = mix(vec3(0.973, 0.875, 0.682), vec3(0.914, 0.769, 0.541), 0.45 + wide * 0.5);
  dirt = mix(dirt, vec3(0.82, 0.66, 0.46), 0.55 * small.y);
  dirt = mix(vec3(0.61, 0.41, 0.26), dirt, smoothstep(0.39, 0.42, lit));
  grass = mix(grass, vec3(0.93, 0.95, 0.70), 0.6 * smoothstep(0.34, 0.39, flatness));
  grass = mix(grass, dirt, smoothstep(0.40, 0.43, flatness));
  grass += 0.14 * (1.0 - smoothstep(0.0, 0.05, green)) * (1.0 - smoothstep(0.3, 0.4, flatness));  // the lit edge

  // The bank, over which blades hang from its edge.
  float below = flatness * 2.0;  // 1 at its foot
  float blade = abs(fract(at.x * 5.3 + near.g * 0.6) - 0.5) + abs(fract(at.x * 8.9) - 0.5);
  green = max(green, 0.08 * (0.3 * blade - below));
  vec3 earth = mix(vec3(0.50, 0.31, 0.20), vec3(0.79, 0.60, 0.38), smoothstep(0.0, 0.9, below));
  float stone = smoothstep(0.30, 0.42, Noise(at * vec2(0.55, 0.8)).g);
  earth = mix(earth, mix(vec3(0.62, 0.52, 0.70), vec3(0.95, 0.89, 0.90), smoothstep(0.35, 0.75, near.g + 0.5)), 0.75 * stone);
  vec3 land = mix(sand * vec3(0.72, 0.72, 0.82), sand, smoothstep(0.9, 1.7, below));
  land = mix(earth, land, smoothstep(0.92, 1.0, below));
  float meets = mix(0.012, 0.14, smoothstep(0.45, 0.6, flatness));  // sand and path, softly
  land = mix(land, grass, smoothstep(0.0, meets, green));
  vec3 all = mix(sea, land, smoothstep(0.0, 0.02, height));
  all = mix(all, vec3(1.0), 0.85 * min(1.0, foam));

  float shadow = 1.0 - Open(at + vec2(-0.35, 0.6));
  all = mix(all, vec3(0.09, 0.22, 0.36), 0.4 * smoothstep(0.25, 0.75, shadow));
  return vec4(all, 1.0);
}
