// The earth around a level of pins with the sky over it, or the wall at the back of its shaft. Painted once, as the level
// begins. more: cells from its lower left corner.
uniform sampler2D _Ground;  // how far inside the earth a place lies: half a cell outside it to half a cell inside
uniform sampler2D _Noise;
uniform vec2 _Size;
uniform vec4 _Tint;
uniform float _Wall;  // 1: the wall, where no earth is

vec3 Noise(vec2 at) { return texture(_Noise, (fract(at) * 256.0 + 0.5) / 257.0).rgb * 2.0 - 1.0; }
float Depth(vec2 at) { return texture(_Ground, clamp(at, vec2(0.5), _Size - 0.5) / _Size).r * 2.0 - 1.0; }
float Any(float seed) { return fract(sin(seed * 12.9898) * 43758.5453); }

// How far inside a stone of the wall a place lies, and which stone that is.
vec2 Stone(vec2 at) {
  const float high = 0.88, wide = 1.5;
  float row = floor(at.y / high), x = at.x / wide + 0.5 * mod(row, 2.0) + 0.3 * Any(row);
  float i = floor(x);
  float left = i + 0.34 * Any(i + row * 17.0), right = i + 1.0 + 0.34 * Any(i + 1.0 + row * 17.0);
  if (x < left) right = left, i -= 1.0, left = i + 0.34 * Any(i + row * 17.0);
  vec2 half_ = vec2((right - left) * wide, high) * 0.5 - 0.035;
  vec2 away = abs(vec2((x - left) * wide, at.y - row * high) - half_ - 0.035) - half_ + 0.17;
  return vec2(0.17 - length(max(away, 0.0)) - min(max(away.x, away.y), 0.0), i + row * 17.0);
}

vec3 Wall(vec2 at, float depth) {
  vec2 wavy = at + 0.035 * Noise(at / 4.0).rg;
  vec2 stone = Stone(wavy);
  float high = clamp(at.y / _Size.y, 0.0, 1.0);
  vec3 joint = mix(vec3(0.180, 0.175, 0.410), vec3(0.310, 0.360, 0.670), high);
  vec3 face = mix(vec3(0.235, 0.250, 0.520), vec3(0.410, 0.475, 0.790), high) * (0.94 + 0.12 * Any(stone.y));
  vec3 wall = mix(joint, face, smoothstep(0.0, 0.035, stone.x));
  float lit = Stone(wavy + vec2(-0.04, 0.04)).x - stone.x;  // its upper and left sides
  float rim = smoothstep(0.05, 0.075, stone.x) * (1.0 - smoothstep(0.10, 0.125, stone.x));
  wall += vec3(0.200, 0.215, 0.250) * rim * clamp(-lit * 18.0, 0.0, 1.0);
  wall -= 0.05 * rim * clamp(lit * 18.0, 0.0, 1.0);
  wall *= _Tint.rgb;

  float shade = smoothstep(-0.55, 0.45, Depth(at + vec2(-0.20, 0.30)));  // of the edge, to the lower right
  wall = mix(wall, vec3(0.070, 0.047, 0.212), 0.78 * shade);
  return mix(wall, vec3(0.130, 0.070, 0.180), 0.9 * smoothstep(-0.09, -0.04, depth));
}

vec3 Earth(vec2 at) {
  float deep = 1.0 - clamp(at.y / _Size.y, 0.0, 1.0);
  vec3 earth = mix(vec3(0.740, 0.450, 0.250), vec3(0.610, 0.340, 0.205), smoothstep(0.0, 0.4, deep));
  earth = mix(earth, vec3(0.330, 0.155, 0.215), smoothstep(0.35, 1.05, deep));
  vec2 wide = at / vec2(15.0, 9.0);
  float clod = Noise(wide).g, above = Noise(wide + vec2(-0.003, 0.010)).g;
  float inside = smoothstep(0.14, 0.20, clod);
  earth *= 1.0 + 0.07 * inside + 0.06 * Noise(at / 24.0).r;
  earth *= 1.0 + 0.15 * clamp((clod - above) * 12.0, -1.0, 1.0) * inside * (1.0 - smoothstep(0.20, 0.34, clod));
  return earth * _Tint.rgb;
}

vec3 Sky(vec2 at) {
  float up = at.y - _Size.y;
  vec3 sky = mix(vec3(0.870, 0.965, 1.0), vec3(0.525, 0.815, 0.985), smoothstep(0.0, 2.0, up));
  sky = mix(sky, vec3(0.243, 0.616, 0.941), smoothstep(1.6, 5.0, up));
  float sun = length(at - vec2(0.9, _Size.y + 3.15));
  return sky + (1.0 - sky) * (0.9 * (1.0 - smoothstep(0.0, 0.75, sun)) + 0.42 * (1.0 - smoothstep(0.0, 4.2, sun)));
}

vec4 Paint() {
  vec2 at = more;
  if (_Wall < 0.5) return vec4(at.y > _Size.y ? Sky(at) : Earth(at), 1.0);
  float depth = Depth(at), edge = fwidth(at.y) * 2.0;
  float cover = at.y > _Size.y - 0.5 ? 0.0 : 1.0 - smoothstep(-edge, edge, depth);
  return vec4(Wall(at, depth), 1.0) * cover;
}
