#include "home/icons/UIIconCollectGroup.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "engine/motion/Sequence.h"
#include "ui/popups/CommonAnimationManager.h"

namespace home {

using engine::Ease;
using engine::Vec3;

void UIIconCollectGroup::Fly(const Gain& gain) {
  m_gain = gain;
  const auto sprite = gain.sprite.empty() ? nullptr : assets::AssetManager::LoadSprite(gain.sprite, true);
  m_flying = sprite ? std::clamp(gain.count, 1, int(CollectItems.size())) : 0;
  for (int i = 0; i < int(CollectItems.size()); ++i) {
    CollectItems[size_t(i)]->GetNode().SetActive(i < m_flying);
    CollectItems[size_t(i)]->sprite = sprite;
  }
  for (int i = 0; i < m_flying; ++i) FlyItem(i);

  if (!CollectCountTxt) return;
  CollectCountTxt->SetString("+" + std::to_string(gain.count));
  engine::Node& text = CollectCountTxt->GetNode();
  const float side = gain.isLeft ? 1 : -1;
  text.SetLocalPosition(gain.from ? *gain.from + Vec3{0, 120, 0} : Vec3{150 * side, 0, 0});
  text.SetLocalScale(0);
  constexpr float kTextTime = 0.9f;
  ++m_flying;
  engine::MakeSequence()
      .Append(engine::TweenScale(&text, 1, 0.25f).SetEase(Ease::OutBack))
      .AppendInterval(kTextTime)
      .Append(engine::TweenScale(&text, 0, 0.15f))
      .SetTarget(this)
      .OnComplete([this] { --m_flying; });
}

// They spring out beside the icon, and shoot into it in turn.
void UIIconCollectGroup::FlyItem(int index) {
  engine::Node& item = CollectItems[size_t(index)]->GetNode();
  const float turn = float(index) * 2.4f, reach = 44 + 6 * float(index);
  const Vec3 from = m_gain.from.value_or(Vec3{m_gain.isLeft ? 250.0f : -250.0f, -40, 0});
  const Vec3 place = from + Vec3{std::cos(turn) * reach, std::sin(turn) * reach, 0};
  item.SetLocalPosition(place * 0.8f);
  item.SetLocalScale(0);
  engine::MakeSequence()
      .AppendInterval(0.03f * float(index))
      .Append(engine::TweenScale(&item, 1, 0.22f).SetEase(Ease::OutBack))
      .Join(engine::TweenMove(&item, place, 0.3f))
      .AppendInterval(0.12f + 0.05f * float(index))
      .Append(engine::TweenMove(&item, {}, 0.32f).SetEase(Ease::InBack, 1.1f))
      .Join(engine::TweenScale(&item, 0.6f, 0.32f).SetEase(Ease::InQuad))
      .SetTarget(this)
      .OnComplete([this, &item] {
        item.SetActive(false);
        OnLanded();
      });
}

void UIIconCollectGroup::OnLanded() {
  constexpr int kLandAudio = 213;
  --m_flying;
  app::AudiosManager::Instance().PlayOneShot(kLandAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::IconOneArrive);
  if (m_gain.icon) ui::CommonAnimationManager::Instance().AnimationCollect(m_gain.icon);
}

void UIIconCollectGroup::Recycle(float delay) {
  engine::KillTweens(this);
  UIItemBase::Recycle(delay);
}

}  // namespace home
