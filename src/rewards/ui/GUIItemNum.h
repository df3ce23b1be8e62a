#pragma once
// An item of the catalogue and how many: in rows, on places, in the air. Coins show their number alone,
// others "x3", and what lasts for a while its time on a band.
//
//   GUIItemNum* hammers = GUIItemNum::Create(slot, {BoostProductId::HammerMallet, 3});   // null: no template
//   hammers->Recycle();
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"
#include "rewards/RewardData.h"
#include "ui/core/UIItemBase.h"

namespace home {
class UIItemCommonHead;
}

namespace rewards {

class GUIItemNum : public ui::UIItemBase {
 public:
  static GUIItemNum* Create(engine::Node* parent, const RewardData& reward);
  void RefreshUI(const RewardData& reward);
  const RewardData& GetData() const { return m_reward; }
  void Recycle(float delay = 0) override;

  void SetNumVisible(bool visible);
  void HideCardPackTipBtn();  // until another number is shown
  void PlayDoubleTextAni();   // twice as many
  void PlayHoverAni(bool isLeft, bool isRight);
  void ShowShownEff(std::string_view effectName, float scale);

  PARTS(engine::Animation, IconRoot_trans);
  IMAGES(Icon_img);
  TEXTS(Count_txt, LimitTime_txt);
  NODES(LimitBgFrontCtrl);  // the band with its time
  NODES(EffectRoot);

  // --- the game doesn't call these yet ---
  float PlayDisappearAnim();  // its seconds

 private:
  void ShowHeadFrame(const BoostProductTableData& product);
  void ShowNumber(int multiple);
  void RecycleEffect();
  RewardData m_reward;
  bool m_isOfSeason = false;
  std::string m_effectName;
  engine::Ref<engine::Node> m_effect;
  engine::Ref<home::UIItemCommonHead> m_head;  // in the frame that is the item
};

// What a screen writes beside an item: "250", "x3", "1h30m".
std::string CountText(const RewardData& reward);
// In which light a prize floats: its own colour.
engine::Color LightOf(ItemType type);

}  // namespace rewards
