// A sprite that sinks into the clouds: FogExplorationTopCloudAlphaAsset sets how far.
uniform vec4 _Part, _Color;
uniform float _GlobalAlpha, _BottomFadeStart, _BottomFadeEnd, _BottomFadeAngle, _LeftCenterFade, _RightCenterFade, _AlphaClip;

vec4 Paint() {
  vec4 pixel = texture(picture, uv, -0.5) * color;
  if (pixel.a < _AlphaClip) return vec4(0.0);
  vec2 at = (uv - _Part.xy) / _Part.zw;
  float turn = radians(_BottomFadeAngle);
  float height = dot(at - 0.5, vec2(-sin(turn), cos(turn))) + 0.5;
  float alpha = _GlobalAlpha * smoothstep(_BottomFadeStart, max(_BottomFadeEnd, _BottomFadeStart + 0.001), height);
  alpha *= 1.0 - _LeftCenterFade * clamp(1.0 - at.x * 2.0, 0.0, 1.0);
  alpha *= 1.0 - _RightCenterFade * clamp(at.x * 2.0 - 1.0, 0.0, 1.0);
  return pixel * vec4(_Color.rgb, 1.0) * _Color.a * alpha;
}
