#include "boosters/buffs/GainFactor.h"

#include "activities/merge/IMergePassActivity.h"
#include "app/device/AudiosManager.h"
#include "assets/ResourcePool.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Image.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace boosters {
namespace {

// It gains what buffs bring to all events alike, and nothing for a hard level.
struct AnyEvent : IBuffSystemActivity {
  bool IsValidForBuff() const override { return true; }
  bool IsValidForHardLevel() const override { return false; }
};

// It held when the level began, and may have ended since, or have been won by it.
bool HadActivityBuff(bool isDoubled) {
  return BuffSystemManager::GetFinalCollectCount(AnyEvent(), 1).magnification / (isDoubled ? 2 : 1) % 2 == 0;
}

}  // namespace

GainFactor LastFactor(const IBuffSystemActivity& event) {
  if (!event.IsValidForBuff()) return {};
  const bool isMerging = dynamic_cast<const activities::IMergePassActivity*>(&event);
  const int boost = isMerging ? BuffSystemManager::Instance().OfLevel().merging : 1;
  if (boost > 1) return {boost, engine::Format("ui_homepage_mergeboost_times_{}", boost)};
  const DoubleStateKind doubled = BuffSystemManager::Instance().OfLevel().doubled;
  const bool isTimeBased = doubled == DoubleStateKind::TimeBased;
  if (HadActivityBuff(doubled != DoubleStateKind::None))
    return isTimeBased ? GainFactor{4, "ui_activitybuff_x4"} : GainFactor{2, "ui_activitybuff_x2"};
  if (isTimeBased) return {2, "ui_itemnumicon_doubletime"};
  if (doubled == DoubleStateKind::CountBased) return {2, "ui_itemnumicon_doubleboost"};
  return {};
}

// The number is shown for as long as it is anyway: all of it happens within a second.
void TellFactor(ui::SimpleTextMeshPro& number, int count, const GainFactor& factor) {
  constexpr const char* kTemplate = "GainTag";
  constexpr int kHit = 221;
  constexpr float kSeen = 0.3f, kAppears = 0.2f, kStays = 0.6f;
  if (factor.times < 2 || count < factor.times) return;
  auto& pool = assets::ResourceUIPool::Instance();
  engine::Node* tag = pool.Pop(kTemplate, &number.GetNode());
  if (!tag) return;
  core::Utils::SetSprite(tag->Get<engine::Image>(), factor.sprite);
  number.SetString("+" + std::to_string(count / factor.times));
  tag->SetLocalScale(0);
  tag->SetActive(true);
  engine::MakeSequence()
      .AppendInterval(kSeen)
      .Append(engine::TweenScale(tag, 1, kAppears).SetEase(engine::Ease::OutBack))
      .SetTarget(&number)
      .OnComplete([&number, count] {
        number.SetString("+" + std::to_string(count));
        engine::TweenPunchScale(&number.GetNode(), engine::Vec3(0.4f, 0.4f), 0.3f, 4, 0.5f);
        app::AudiosManager::Instance().PlayOneShot(kHit);
      });
  pool.Push(kTemplate, tag, kSeen + kAppears + kStays);
}

}  // namespace boosters
