#include "activities/merge/UIItemMergeProgress.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Row.h"

namespace activities {
namespace {

constexpr int kProgressText = 22736;  // "{0}/{1}"
constexpr engine::Color kToCome = engine::Color::Hex(0x2B1A10, 0.3f);
constexpr float kPlace = 128;                       // from one to the next
constexpr float kRest = 0.89f, kScrollTime = 0.5f;  // where the next one comes to rest in the strip

}  // namespace

void UIItemMergeProgress::OnCreated() {
  UIItemBase::OnCreated();
  for (size_t i = 0; i < Places.size(); ++i) {
    AddUIClickEvent(Places[i]->Touch, [this, i] {
      const int step = int(i) + 1;
      if (OnTap && step > m_progress) OnTap(step, *Places[i]->Root());
    });
  }
}

void UIItemMergeProgress::ShowProgress(const MergeGame& game, int progress, bool isMoving) {
  const int last = game.GetMaxProgress();
  m_progress = progress;
  Track->content->SetSize({kPlace * float(last), kPlace});
  for (int step = 1; step <= int(Places.size()); ++step) {
    const MergeItem* item = step <= last ? game.MainItemOf(step) : nullptr;
    const MergeProgressPlace& place = *Places[size_t(step - 1)];
    place.Root()->SetActive(item);
    if (!item) continue;
    engine::RectTransform::Ensure(*place.Root())
        .SetAnchoredPosition({engine::Row::Onwards((float(step) - float(last + 1) / 2) * kPlace), 0});
    const bool isDone = step <= progress, isNext = step == progress + 1;
    place.Icon->sprite = assets::AssetManager::LoadSprite(game.GetItemIcon(item->ID));
    place.Icon->color = isDone || isNext ? engine::Color() : kToCome;
    place.Icon->GetNode().SetLocalScale(isNext ? 1.15f : 0.92f);
    place.Done.SetActive(isDone);
    place.Key->sprite = assets::AssetManager::LoadSprite(game.Merging.MarkIcon);
    place.Key.SetActive(!isDone && game.IsMarked(step));
    place.Lock.SetActive(step > game.GetCurMapMaxLevel());
    if (isMoving && step == progress)
      engine::TweenPunchScale(&place.Icon->GetNode(), {0.5f, 0.5f, 0}, 0.5f, 3);
  }
  ScrollTo(float(std::min(progress + 1, last)), float(last), isMoving);
  Bar->SetValueRange({0, float(last)});
  isMoving ? Bar->SetValueByTween(float(progress), true) : Bar->SetValue(float(progress), false);
  ProgressText->SetString(engine::FormatText(config::GameTable::GetStr(kProgressText), progress, last));
  Claimed.SetActive(progress >= last);
}

void UIItemMergeProgress::ScrollTo(float step, float last, bool isMoving) {
  const float view = Track->ViewRect().Size().x, hidden = kPlace * last - view;
  if (hidden <= 0) return;
  const float share = std::clamp((kPlace * (step - 0.5f) - kRest * view) / hidden, 0.0f, 1.0f);
  const float target = 0.5f + engine::Row::Onwards(share - 0.5f);
  engine::KillTweens(&Track->GetNode());
  Track->StopMovement();
  if (!isMoving) return Track->SetNormalizedPosition({target, 0});
  engine::TweenFloat(Track->NormalizedPosition().x, target, kScrollTime,
                     [track = engine::Ref(Track.Get())](float x) {
                       if (track) track->SetNormalizedPosition({x, 0});
                     })
      .SetTarget(&Track->GetNode());
}

engine::Node* UIItemMergeProgress::PlaceOfStep(int step) const {
  return step >= 1 && step <= int(Places.size()) ? Places[size_t(step) - 1]->Root().Get() : nullptr;
}

}  // namespace activities
