#include "events/knockball/game/KnockBallViewportInput.h"

#include <algorithm>
#include <cmath>

#include "assets/ResourcePool.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "events/knockball/game/KnockBallItemConfig.h"

namespace events {

using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float RtScale = 0.7f;  // of the pixels that it covers
constexpr float kSmallest = 16;
constexpr float kParticlesLast = 2.5f, kJoltLasts = 0.22f;  // seconds

engine::Ref<KnockBallViewportInput> s_shown;

engine::Canvas* CanvasOf(const engine::Node& node) { return node.GetInParent<engine::Canvas>(); }

}  // namespace

void KnockBallViewportInput::Attach(KnockBallMapRoot& mapRoot) {
  Detach();
  if (!mapRoot.viewCamera)
    return KnockBallItemConfig::Assert("viewport attach failed: mapRoot or viewCamera is null");
  m_mapRoot = &mapRoot;
  m_picture = engine::RenderTexture::Create(1, 1);
  FitPicture();
  mapRoot.viewCamera->target = m_picture;
  m_eye = mapRoot.viewCamera->GetNode().LocalPosition();
  s_shown = this;
  if (Field) Field->texture = m_picture;
  if (KnockBallCannon* cannon = mapRoot.Cannon()) {
    cannon->SetExternalView(mapRoot.viewCamera.Get());
    cannon->BallCountTMP = BallCount;
    cannon->RefreshBallCountText();
  }
}

void KnockBallViewportInput::Detach() {
  if (m_mapRoot) {
    if (m_mapRoot->viewCamera && m_mapRoot->viewCamera->target == m_picture)
      m_mapRoot->viewCamera->target = nullptr;
    if (m_mapRoot->Cannon()) m_mapRoot->Cannon()->SetExternalView(nullptr);
  }
  m_mapRoot = nullptr;
  m_picture = nullptr;
  if (Field) Field->texture = nullptr;
}

void KnockBallViewportInput::FitPicture() {
  const engine::Canvas* canvas = CanvasOf(GetNode());
  const auto* page = engine::RectTransform::Of(*GetNode().Parent());
  const float high = Rectangle().Size().y, above = page ? std::max(page->Size().y - high, 0.0f) : 0;
  m_mapRoot->viewCamera->above = high > 0 ? above / high : 0;
  const Vec2 pixels = (Rectangle().Size() + Vec2{0, above}) * (canvas ? canvas->Root().ScaleFactor() : 1);
  const auto size = [](float length) { return int(std::max(std::nearbyint(length * RtScale), kSmallest)); };
  m_picture->Resize(size(pixels.x), size(pixels.y));
}

// Its part above the field is painted only while something flies there.
void KnockBallViewportInput::ShowPicture() {
  const engine::SolidCamera& eye = *m_mapRoot->viewCamera;
  const float above = eye.SeesAnythingAbove() ? eye.above : 0, part = (1 + above) / (1 + eye.above);
  if (!Field) return;
  engine::RectTransform::Of(Field->GetNode())->SetOffsetMax({0, above * Rectangle().Size().y});
  Field->uvRect = engine::Rect{0, 0, 1, part};
}

// The window may change its size, and the barrel turns.
void KnockBallViewportInput::OnLate() {
  if (!m_mapRoot) return;
  FitPicture();
  ShowPicture();
  if (engine::Node* meadow = GetNode().Parent()->Find("Meadow"); meadow && m_mapRoot->viewCamera)
    meadow->SetLocalScale(m_mapRoot->viewCamera->zoom);
  if (Balls && m_mapRoot->Cannon()) Balls->SetActive(m_mapRoot->Cannon()->Balls() > 0);
  const std::optional<Vec2> uv = m_mapRoot->CannonBallCountUv();
  if (!BallCrate || !uv) return;
  const engine::Rect& rect = Rectangle().LocalRect();
  BallCrate->SetLocalPosition({rect.x + uv->x * rect.width, rect.y + uv->y * rect.height, 0});
}

std::optional<Vec2> KnockBallViewportInput::TryGetViewportUv(Vec2 screen) const {
  const engine::Canvas* canvas = CanvasOf(GetNode());
  const engine::Rect& rect = Rectangle().LocalRect();
  if (!canvas || rect.IsEmpty()) return {};
  const std::optional<Vec2> local = Rectangle().ToLocal(canvas->Root().ScreenToWorld(screen));
  if (!local) return {};
  const Vec2 uv{(local->x - rect.x) / rect.width, (local->y - rect.y) / rect.height};
  const bool isInside = uv.x >= 0 && uv.x <= 1 && uv.y >= 0 && uv.y <= 1;
  return isInside ? std::optional(uv) : std::nullopt;
}

std::optional<Vec3> KnockBallViewportInput::TryUvToUIWorldPoint(Vec2 uv) const {
  const engine::Rect& rect = Rectangle().LocalRect();
  if (rect.IsEmpty()) return {};
  return GetNode().ToWorld(Vec3(rect.x + uv.x * rect.width, rect.y + uv.y * rect.height));
}

KnockBallViewportInput* KnockBallViewportInput::Shown() {
  return s_shown && s_shown->m_mapRoot && s_shown->m_mapRoot->viewCamera ? s_shown.Get() : nullptr;
}

void KnockBallViewportInput::ShowParticles(std::string_view name, Vec3 inField) {
  const engine::SolidCamera& eye = *m_mapRoot->viewCamera;
  const Vec3 uv = eye.ToViewport(inField), above = eye.ToViewport(inField + Vec3(0, 1, 0));
  engine::Node* effect = uv.z > 0 ? assets::ResourcePool::Instance().Pop(name, Smoke.Get()) : nullptr;
  if (!effect) return;
  const engine::Rect& rect = Rectangle().LocalRect();
  effect->SetLocalPosition({rect.x + uv.x * rect.width, rect.y + uv.y * rect.height, 0});
  effect->SetLocalScale((above.y - uv.y) * rect.height / 100);
  effect->SetActive(true);
  assets::ResourcePool::Instance().Push(name, effect, kParticlesLast);
}

void KnockBallViewportInput::Jolt(float metres) {
  engine::Node& eye = m_mapRoot->viewCamera->GetNode();
  engine::KillTweens(&eye);
  eye.SetLocalPosition(m_eye);
  engine::TweenPunchMove(&eye, {0.35f * metres, metres, 0}, kJoltLasts, 12, 0.8f);
}

void KnockBallViewportInput::OnPointerDown(engine::PointerEvent& event) {
  if (!m_mapRoot || !m_mapRoot->Cannon() || m_mapRoot->State() != KnockBallMapRoot::GameState::Playing)
    return;
  const std::optional<Vec2> uv = TryGetViewportUv(event.position);
  if (!uv) return;
  const std::optional<float> lowest = m_mapRoot->LowestPanelAimUvY();
  if (lowest && uv->y < *lowest) return KnockBallItemConfig::ShowAimTooLowToast();
  m_mapRoot->Cannon()->FireViewport(*uv);
}

}  // namespace events
