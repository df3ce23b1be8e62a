// Drops that run together: each is a soft spot, and water is where there are enough of them. Red is how deep a drop lies,
// green how quick it is.
uniform vec2 _Size;          // of the picture, in cells
uniform sampler2D _Ground;  // how far inside the earth a place lies, as PullPinsGround has it

float Any(vec2 seed) { return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453); }

// How much of a bubble is here: its skin, and the light on it. Each rises in a place of its own.
float Bubble(vec2 at) {
  const vec2 room = vec2(0.62, 0.95);
  float column = floor(at.x / room.x);
  at.y -= time * (0.3 + 0.3 * Any(vec2(column, 3.0)));
  vec2 place = vec2(column, floor(at.y / room.y));
  float any = Any(place), radius = 0.035 + 0.05 * any;
  vec2 middle = vec2(0.5 + 0.22 * sin(time * 1.4 + any * 40.0), 0.2 + 0.6 * Any(place + 7.0)) * room;
  vec2 away = at - place * room - middle;
  float far = length(away), skin = 1.0 - smoothstep(0.008, 0.02, abs(far - radius));
  float light = 1.0 - smoothstep(0.1, 0.3, length(away / radius - vec2(-0.4, 0.4)));
  return step(0.45, Any(place + 3.0)) * max(max(0.75 * skin, light), 0.22 * step(far, radius));
}

// Beside a wall there are fewer drops, but no less water.
float Water(vec2 place) {
  float wall = min(2.0 * texture(_Ground, place).r, 1.0);
  return 1.0 - pow(1.0 - texture(picture, place).a, 1.0 + 1.4 * wall * wall);
}

vec4 Paint() {
  vec2 at = uv * _Size;
  vec4 spot = texture(picture, uv);
  if (spot.a < 0.1) return vec4(0.0);
  float depth = 4.0 * spot.r / spot.a, quick = spot.g / spot.a;

  // Its edge moves where nothing lies above; the line of its near side moves otherwise than that of the far one.
  float top = 1.0 - smoothstep(0.1, 0.6, depth);
  float far = 0.035 * sin(at.x * 2.7 + time * 1.9) + 0.02 * sin(at.x * 5.9 - time * 2.7);
  float near = 0.04 * sin(at.x * 2.3 - time * 2.3) + 0.02 * sin(at.x * 6.7 + time * 1.7);
  vec2 up = vec2(0.0, 1.0) / _Size;
  float here = Water(uv + far * top * up);
  float line = smoothstep(0.36, 0.42, here), water = smoothstep(0.47, 0.53, here);
  if (line <= 0.0) return vec4(0.0);
  float body = smoothstep(0.47, 0.53, Water(uv + (0.19 + near * top) * up));
  float crest = body - smoothstep(0.47, 0.53, Water(uv + (0.25 + near * top) * up));

  vec3 color = mix(vec3(0.200, 0.760, 1.0), vec3(0.070, 0.520, 0.960), smoothstep(0.0, 1.1, depth));
  color = mix(color, vec3(0.075, 0.270, 0.760), smoothstep(0.8, 3.4, depth));
  float ray = sin(at.x * 2.2 + at.y * 1.1 + 0.5 * sin(time * 0.4)) + 0.6 * sin(at.x * 4.9 + at.y * 2.4 - time * 0.5);
  color += vec3(0.10, 0.16, 0.12) * smoothstep(0.3, 1.5, ray) * (1.0 - smoothstep(0.6, 2.6, depth));
  color = mix(color, vec3(0.800, 0.960, 1.0), Bubble(at) * smoothstep(0.35, 0.6, depth) * (1.0 - quick));
  color = mix(vec3(0.560, 0.920, 1.0), color, body);
  color = mix(color, vec3(1.0), max(clamp(crest, 0.0, 1.0), 0.55 * smoothstep(0.25, 0.9, quick)));
  color = mix(vec3(0.050, 0.240, 0.580), color, water);
  return vec4(color, 1.0) * line * 0.95;
}
