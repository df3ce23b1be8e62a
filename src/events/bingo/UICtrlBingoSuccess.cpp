/*
 * Shows a completed line: its caption pops up while a light grows at the line's middle, then the
 * caption shrinks as the light flies to the door, and the page destroys itself on arrival.
 */
#include "events/bingo/UICtrlBingoSuccess.h"

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"

namespace events {

using engine::Ease;
using engine::Node;
using engine::Vec3;

namespace {

constexpr int kSuccessAudio = 442, kArriveAudio = 448;
constexpr float kPopTime = 0.35f, kGoTime = 0.2f;

}  // namespace

void UICtrlBingoSuccess::OnShow() { Fly(Alive()).Start(); }

engine::Task<> UICtrlBingoSuccess::Fly(engine::CancelToken) {
  Node &content = *uiview->ContentTransform, &light = *uiview->LightTransform;
  app::AudiosManager::Instance().PlayOneShot(kSuccessAudio);
  content.SetLocalScale(0);
  light.SetPosition(m_data.LinePos);
  light.SetLocalScale(0);
  engine::TweenScale(&content, 1, kPopTime).SetEase(Ease::OutBack);
  engine::TweenScale(&light, 1, uiview->EffectTime).SetEase(Ease::OutQuad);
  co_await engine::Seconds(uiview->EffectTime);
  engine::TweenScale(&content, 0, kGoTime).SetEase(Ease::InBack);
  const Vec3 start = light.Position(), end = m_data.FlyEndPos;
  const float height = std::abs(start.y - end.y);
  // The end comes first, then the two control points of the curve. From y 10 to y 4 the height is
  // 6, so the controls lie at y 7 under the start and y -2 under the door, and the light rises
  // into it from below.
  const std::vector<Vec3> way{end, {start.x, start.y - height / 2, 0}, {end.x, end.y - height, 0}};
  co_await engine::TweenPathWorld(&light, way, uiview->FlyTime, engine::PathKind::Bezier)
      .SetEase(Ease::InQuad);
  app::AudiosManager::Instance().PlayOneShot(kArriveAudio);
  Destroy();
}

}  // namespace events
