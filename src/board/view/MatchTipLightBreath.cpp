/*
 * Lays a pooled light over a piece's icon, with the same sprite and sorted just above it. No list
 * of lights is kept: End finds the light by name among the children of the icon's node.
 */
#include "board/view/MatchTipLightBreath.h"

namespace board {
namespace {

constexpr const char* kTipLight = "MatchTipLight";

engine::Node* LightOf(const BlockerMono& view) {
  return view.Icon ? view.Icon->GetNode().Find(kTipLight) : nullptr;
}

}  // namespace

void MatchTipLightBreath::Begin(const BlockerMono& view, float peak) {
  if (!view.Icon || !view.Picture()) return;
  // Takes away a light that is still there, so that Begin can be repeated on the same view.
  End(view);
  auto& pool = assets::ResourcePool::Instance();
  engine::Node* light = pool.Pop(kTipLight, &view.Icon->GetNode());
  auto* picture = light ? light->Get<engine::SpriteRenderer>() : nullptr;
  if (!picture) return;
  picture->sprite = view.Picture();
  picture->color.a = peak;
  picture->sortingLayer = view.Icon->sortingLayer;
  picture->sortingOrder = view.Icon->sortingOrder + 1;
  picture->maskInteraction = view.Icon->maskInteraction;
  light->SetActive(true);
}

void MatchTipLightBreath::End(const BlockerMono& view) {
  if (engine::Node* light = LightOf(view)) assets::ResourcePool::Instance().Push(kTipLight, light);
}

float MatchTipLightBreath::GetPeakByColor(int colorIdx) {
  constexpr float kPeaks[] = {0.5f, 0.2f, 0.4f, 0.25f, 0.35f}, DefaultPeak = 0.7f;
  // Indexes outside the table, such as -1 or 5, get 0.7.
  return colorIdx >= 0 && colorIdx < int(std::size(kPeaks)) ? kPeaks[colorIdx] : DefaultPeak;
}

}  // namespace board
