// The earth around a level of pins, with the sky over it. more: cells from its lower left corner.
uniform sampler2D _Ground;  // how far inside the earth a place lies: half a cell outside it to half a cell inside
uniform sampler2D _Noise;
uniform vec2 _Size;
uniform vec4 _Earth, _Cave;  // their tints
uniform float _Front;  // 1: the earth, which hides what touches it; 0: what lies behind the things

vec3 Noise(vec2 at) { return texture(_Noise, (fract(at) * 256.0 + 0.5) / 257.0).rgb * 2.0 - 1.0; }
float Depth(vec2 at) {
  vec2 inside = clamp(at, vec2(0.5), _Size - 0.5);
  float depth = texture(_Ground, inside / _Size).r * 2.0 - 1.0;
  return at.y > _Size.y - 0.5 ? min(1.0, (_Size.y - at.y) * 2.0) : depth;
}

vec4 Paint() {
  vec2 at = more;
  vec3 near = Noise(at / 3.1);
  float depth = Depth(at);
  float edge = fwidth(at.y) * 2.4;

  if (_Front < 0.5) {
    vec3 cave = mix(vec3(0.190, 0.235, 0.470), vec3(0.330, 0.420, 0.730), clamp(at.y / _Size.y, 0.0, 1.0));
    cave *= _Cave.rgb * (1.0 + 0.05 * Noise(at / 6.0).r + 0.035 * smoothstep(0.3, 0.5, near.b));
    float shade = smoothstep(-0.25, 0.55, Depth(at + vec2(-0.22, 0.34)));
    cave = mix(cave, vec3(0.085, 0.115, 0.290) * _Cave.rgb, 0.62 * shade);
    float sky = smoothstep(_Size.y - 0.1, _Size.y + 0.1, at.y);
    vec3 air = mix(vec3(0.800, 0.955, 1.0), vec3(0.400, 0.730, 0.925), clamp((at.y - _Size.y) / 4.5, 0.0, 1.0));
    return vec4(mix(cave, air, sky), 1.0);
  }

  float cover = smoothstep(-edge, edge, depth);
  if (cover <= 0.0) return vec4(0.0);
  vec3 earth = mix(vec3(0.965, 0.800, 0.560), vec3(0.880, 0.670, 0.420), 0.5 + 0.5 * Noise(at / 9.0).r);
  earth = mix(earth, vec3(0.790, 0.565, 0.340), 0.55 * smoothstep(0.34, 0.46, near.g));  // stones
  earth = mix(earth, vec3(1.0, 0.900, 0.700), 0.5 * smoothstep(0.36, 0.44, Noise(at / 3.1 + vec2(0.02, -0.03)).g) * (1.0 - smoothstep(0.34, 0.46, near.g)));
  float light = Depth(at + vec2(0.0, 0.16)) - depth;  // upper edges are lit, lower ones lie in the shade
  earth = mix(earth, vec3(1.0, 0.950, 0.800), clamp(-light * 2.2, 0.0, 0.85) * (1.0 - smoothstep(0.1, 0.55, depth)));
  earth = mix(earth, vec3(0.560, 0.350, 0.240), clamp(light * 1.8, 0.0, 0.7) * (1.0 - smoothstep(0.1, 0.6, depth)));

  earth *= _Earth.rgb;

  float top = _Size.y - at.y + 0.07 * sin(at.x * 5.3) + 0.05 * sin(at.x * 11.7 + 1.0);
  float lawn = 1.0 - smoothstep(0.42 - edge, 0.42 + edge, top);
  vec3 grass = mix(vec3(0.690, 0.930, 0.480), vec3(0.330, 0.690, 0.340), clamp(top * 2.0, 0.0, 1.0));
  earth = mix(earth, mix(grass, vec3(0.190, 0.480, 0.300), smoothstep(0.30, 0.42, top)), lawn);

  float rim = 1.0 - smoothstep(0.085, 0.085 + 2.0 * edge, depth);  // ink along every edge
  return vec4(mix(earth, vec3(0.153, 0.251, 0.420), rim), 1.0) * cover;
}
