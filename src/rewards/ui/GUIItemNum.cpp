/*
 * Shows one reward as a picture with its count or time, or as a pack, a wild card or a head frame.
 * RefreshUI stores the reward and builds the whole look; ShowNumber then redraws the card and the
 * number from that stored reward, so it can be called again with another multiple. Effects, heads
 * and cards are borrowed parts that are given back before new ones are made, and again in Recycle.
 */
#include "rewards/ui/GUIItemNum.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "cards/CardTables.h"
#include "config/tables/IconTable.h"
#include "core/utils/Random.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "home/profile/UIItemCommonHead.h"
#include "rewards/BackpackManager.h"
#include "rewards/Looks.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ItemNumbers.h"
#include "rewards/ui/SeasonPrizes.h"
#include "rewards/ui/UIItemJokerCard.h"
#include "rewards/ui/UIItemPack.h"
#include "ui/core/GUIManager.h"

namespace rewards {

// Decides both that the amount is worded as a time and that it stands on the band instead of in
// the plain label.
static bool HasTime(const BoostProductTableData& product) {
  return product.LimitCondition != db::enNormal || product.ItemType == ItemType::DoubleRepayBuff ||
         product.BuffId > 0;
}
static bool IsFrenzy(ItemType type) {  // its time stands below it: a band would cover the picture
  return type == ItemType::JackpotFrenzyX2 || type == ItemType::JackpotFrenzyX4 ||
         type == ItemType::JackpotFrenzyX8;
}

// Empty for what needs no number: unknown products, looks and packs of cards. Coins stand without
// the "x", so 3 of them are "3", but 3 of a booster are "x3"; a count of 0 is left out for the
// latter.
std::string CountText(const RewardData& reward) {
  const BoostProductTableData* product = reward.GetBoostData();
  if (!product || IsLook(reward) || reward.IsCardPack()) return {};
  if (HasTime(*product) || IsFrenzy(product->ItemType))
    return GetLimitBoostTimeShowStr(*product, reward.rewardNum);
  if (product->ItemType == ItemType::Coin) return core::Utility::Number2Thousand(reward.rewardNum);
  return reward.rewardNum == 0 ? std::string() : "x" + core::Utility::Number2Thousand(reward.rewardNum);
}

// Tints the glow behind a prize; types without a colour of their own share the last one.
engine::Color LightOf(ItemType type) {
  using enum ItemType;
  using engine::Color;
  switch (type) {
    case Diamond:
      return Color::Hex(0xB488FF);
    case UnlimitedLives:
      return Color::Hex(0xFF6C9C);
    case SameColor:
      return Color::Hex(0xFF8ADC);
    case DetectiveAndLine:
    case SingleRocket:
    case HammerMallet:
    case TNT:
      return Color::Hex(0xFF8050);
    case Area:
    case SingleBomb:
    case Winnower:
    case AddStep:
      return Color::Hex(0x5CB8FF);
    case CrossLine:
      return Color::Hex(0x86E070);
    default:
      return Color::Hex(0xFFC24A);
  }
}

// What a pack of cards or a wild card says of itself lies over it.
static void HideCard(const engine::Node& item) {
  for (UIItemJokerCard* joker : item.AllInChildren<UIItemJokerCard>(true)) joker->Recycle();
  for (UIItemPack* pack : item.AllInChildren<UIItemPack>(true)) pack->Recycle();
}
// Clears the old card first, as each change of the number comes through here and cards would pile
// up. The reward is a copy, so that multiplying it leaves the item's own untouched. Needs a reward
// with a product, which ShowNumber has checked.
static void ShowCard(engine::Node& item, const engine::Image* icon, RewardData reward, int multiple) {
  HideCard(item);
  auto& widgets = ui::GUIManager::Instance();
  if (reward.GetItemType() == ItemType::WildCard) widgets.AddUIItem<UIItemJokerCard>(&item);
  if (!reward.IsCardPack()) return;
  const auto* row = config::GameTable::CollectCardPackTableAsset.Lookup(reward.GetBoostData()->ExtParam);
  UIItemPack* pack = row ? widgets.AddUIItem<UIItemPack>(&item) : nullptr;
  if (!pack) return;
  if (row->ADBuff != 0) reward.rewardNum *= multiple;  // the others are never doubled
  // A number beside the picture moves that aside.
  const auto* place = icon ? engine::RectTransform::Of(icon->GetNode()) : nullptr;
  pack->GetNode().SetLocalPosition({place ? place->GetAnchoredPosition().x : 0, 0, 0});
  pack->SetCollectPack(reward);
}

GUIItemNum* GUIItemNum::Create(engine::Node* parent, const RewardData& reward) {
  return CreateItem("GUIItemNum", parent, reward);
}

// For other layouts that carry a GUIItemNum, too. Null if the item couldn't be added; otherwise it
// is already filled.
GUIItemNum* CreateItem(std::string_view name, engine::Node* parent, const RewardData& reward) {
  auto* item = ui::GUIManager::Instance().AddUIItem<GUIItemNum>(name, parent);
  if (item) item->RefreshUI(reward);
  return item;
}

// Here scale is the one at which the item will be shown. A font of 40 at 0.8 appears as 32, so it
// grows by 44 / 32 = 1.375; one of 20 at full size would need 2.2 and gets 1.7; one of 50 stays as
// it is. With a time the whole band grows, not just its text.
void KeepReadable(const GUIItemNum& item, float scale) {
  constexpr float kLeast = 44, kMost = 1.7f;  // a letter's height, and by how much it may grow
  const auto keep = [&](engine::Node* node, const auto& label) {
    if (node && label) node->SetLocalScale(std::clamp(kLeast / (*label->fontSize * scale), 1.0f, kMost));
  };
  if (item.Count_txt) keep(&item.Count_txt->GetNode(), item.Count_txt);
  keep(item.LimitBgFrontCtrl.Get(), item.LimitTime_txt);
}

void GUIItemNum::RefreshUI(const RewardData& reward) {
  m_reward = reward;
  // Looked up before ShowNumber, which relies on it. Place and scale are reset next, because an
  // item may be filled again after it was moved or scaled.
  m_isOfSeason = SeasonPrizes::AreAround(GetNode());
  GetNode().SetLocalPosition({});
  GetNode().SetLocalScale(1);
  const BoostProductTableData* product = reward.GetBoostData();
  if (!product) return;
  const bool isLettering = product->ItemType == ItemType::NameStyle;  // its IconId is the look of the name
  if (Icon_img)
    Icon_img->sprite = isLettering ? assets::AssetManager::LoadSprite("ui_profile_pencil", true)
                                   : config::GameTable::IconTableAsset.GetIcon(product->IconId);
  ShowHeadFrame(*product);
  ShowNumber(1);
  KeepReadable(*this, 1);
}

// The player sees it around his own head.
void GUIItemNum::ShowHeadFrame(const BoostProductTableData& product) {
  constexpr float kSize = 0.76f;
  const bool isFrame = product.ItemType == ItemType::HeadFrame;
  Icon_img.SetActive(!isFrame);
  // The former head goes back first, so an item that is refreshed with another reward doesn't keep
  // its frame.
  if (m_head) m_head->Recycle();
  m_head = isFrame && IconRoot_trans ? home::UIItemCommonHead::OpenUI(&IconRoot_trans->GetNode()) : nullptr;
  if (!m_head) return;
  m_head->GetNode().SetLocalScale(kSize);
  m_head->SetUseSelf();
  m_head->SetFrameIcon(product.IconId, false);
}

// Multiplies the stored amount, not the shown one: for 3, a multiple of 2 shows 6 however often it
// is called, and 1 brings back 3.
void GUIItemNum::ShowNumber(int multiple) {
  const BoostProductTableData* product = m_reward.GetBoostData();
  if (!product) return;
  // Lives until the end of the method, so that both the card and the text are made while it is
  // there.
  const SeasonPrizes::Opening prizes(m_isOfSeason);  // also when it becomes more
  ShowCard(GetNode(), Icon_img ? &*Icon_img : nullptr, m_reward, multiple);
  const std::string text = CountText({m_reward.rewardId, m_reward.rewardNum * multiple});
  // An empty text gets no band, which would otherwise stand there blank.
  const bool hasBand = HasTime(*product) && !text.empty();
  LimitBgFrontCtrl.SetActive(hasBand);
  Count_txt.SetActive(!hasBand);
  if (auto& label = hasBand ? LimitTime_txt : Count_txt) label->SetString(text);
}

// Showing it again starts from the single amount, even if it was doubled before. Hiding takes away
// the card as well.
void GUIItemNum::SetNumVisible(bool visible) {
  if (visible) return ShowNumber(1);
  HideCard(GetNode());
  Count_txt.SetActive(false);
  LimitBgFrontCtrl.SetActive(false);
}

// Reaches the packs that are there now. ShowNumber makes a new one, so this has to come after it.
void GUIItemNum::HideCardPackTipBtn() {
  for (UIItemPack* pack : GetNode().AllInChildren<UIItemPack>(true)) pack->InfoBtn.SetActive(false);
}

void GUIItemNum::PlayDoubleTextAni() {
  ShowNumber(2);
  // Chosen after ShowNumber, which has just decided whether the band or the plain label is in use.
  const auto& label = LimitBgFrontCtrl && LimitBgFrontCtrl->IsActive() ? LimitTime_txt : Count_txt;
  if (label) engine::TweenPunchScale(&label->GetNode(), engine::Vec3(0.5f, 0.5f), 0.4f, 4, 0.5f);
}

// Left wins if both are set; in the middle, chance picks one of two animations, so that neighbours
// don't all move alike.
void GUIItemNum::PlayHoverAni(bool isLeft, bool isRight) {
  if (!IconRoot_trans) return;
  IconRoot_trans->Play(isLeft                                ? "ui_anim_giftbox_reward_hover_left"
                       : isRight                             ? "ui_anim_giftbox_reward_hover_right"
                       : core::Utils::RandomRange(0, 2) == 0 ? "ui_anim_giftbox_reward_hover_middle_opposite"
                                                             : "ui_anim_giftbox_reward_hover_middle");
}

float GUIItemNum::PlayDisappearAnim() {
  return IconRoot_trans ? IconRoot_trans->Play("ui_anim_itemnum_reward_disappear") : 0;
}

// Gives the former effect back first, so there is at most one. The name is kept with it, since the
// pool needs it for the return.
void GUIItemNum::ShowShownEff(std::string_view effectName, float scale) {
  RecycleEffect();
  engine::Node* effect =
      EffectRoot ? assets::ResourceUIPool::Instance().Pop(effectName, EffectRoot.Get()) : nullptr;
  if (!effect) return;
  m_effect = effect;
  m_effectName = effectName;
  // Takes the colour from the reward but leaves the picture's own transparency.
  if (auto* light = effectName == "PrizeGlow" ? effect->Get<engine::Image>() : nullptr)
    light->color = LightOf(m_reward.GetItemType()).WithAlpha((*light->color).a);
  // Scales the root and not the effect, which goes back to the pool for others to use.
  EffectRoot->SetLocalScale(scale);
  effect->SetActive(true);
  if (IconRoot_trans) IconRoot_trans->Play("ui_anim_itemnum_reward_icon");
}

// May be called with no effect, or twice: the pointer is cleared, so nothing is returned a second
// time.
void GUIItemNum::RecycleEffect() {
  if (m_effect) assets::ResourceUIPool::Instance().Push(m_effectName, m_effect.Get());
  m_effect = nullptr;
}

// The borrowed parts go back before the item itself, so that its next use doesn't begin with them.
void GUIItemNum::Recycle(float delay) {
  HideCard(GetNode());
  RecycleEffect();
  if (m_head) m_head->Recycle();
  m_head = nullptr;
  if (IconRoot_trans) IconRoot_trans->Stop();
  UIItemBase::Recycle(delay);
}

}  // namespace rewards
