// What FogGround and FogGroundPlain know of the land.
uniform sampler2D _Ground;  // how high it lies, how far into the green, how flat: PackGround.h
uniform sampler2D _Lawn;    // the colour of the grass
uniform sampler2D _Noise;   // broad, fine, tufts
uniform sampler2D _FogDissolveMask;
uniform vec4 _FogMask;
uniform vec2 _Size;
uniform float _Clock;

vec3 Noise(vec2 at) { return texture(_Noise, (fract(at) * 256.0 + 0.5) / 257.0).rgb * 2.0 - 1.0; }
float Open(vec2 at) { return texture(_FogDissolveMask, (at - _FogMask.xy) / _FogMask.zw).a; }
