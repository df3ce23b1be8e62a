#include "activities/merge/UIItemMergeProgress.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"

namespace activities {
namespace {

constexpr int kProgressText = 22736;  // "{0}/{1}"
constexpr engine::Color kToCome = engine::Color::Hex(0x2B1A10, 0.3f);

}  // namespace

// The next one stands in the middle, as long as there are others on both sides.
void UIItemMergeProgress::ShowProgress(const MergeGame& game, int progress, bool isMoving) {
  const int last = game.GetMaxProgress(), places = int(Places.size());
  m_first = std::clamp(progress + 1 - places / 2, 1, std::max(last - places + 1, 1));
  for (int i = 0; i < places; ++i) {
    const int step = m_first + i;
    const MergeItem* item = game.MainItemOf(step);
    const MergeProgressPlace& place = *Places[size_t(i)];
    place.Root()->SetActive(item);
    if (!item) continue;
    const bool isDone = step <= progress, isNext = step == progress + 1;
    place.Icon->sprite = assets::AssetManager::LoadSprite(game.GetItemIcon(item->ID));
    place.Icon->color = isDone || isNext ? engine::Color() : kToCome;
    place.Icon->GetNode().SetLocalScale(isNext ? 1.15f : 0.92f);
    place.Done.SetActive(isDone);
    place.Key.SetActive(!isDone && game.IsMarked(step));
    place.Lock.SetActive(step > game.GetCurMapMaxLevel());
    if (isMoving && step == progress)
      engine::TweenPunchScale(&place.Icon->GetNode(), {0.5f, 0.5f, 0}, 0.5f, 3);
  }
  Bar->SetValueRange({0, float(last)});
  isMoving ? Bar->SetValueByTween(float(progress), true) : Bar->SetValue(float(progress), false);
  ProgressText->SetString(engine::FormatText(config::GameTable::GetStr(kProgressText), progress, last));
  Claimed.SetActive(progress >= last);
}

engine::Node* UIItemMergeProgress::PlaceOfStep(int step) const {
  const int i = step - m_first;
  return i >= 0 && i < int(Places.size()) ? Places[size_t(i)]->Root().Get() : nullptr;
}

}  // namespace activities
