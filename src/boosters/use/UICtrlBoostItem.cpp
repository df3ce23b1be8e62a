/*
 * Shows one kind of booster as locked, free, in stock or for sale, and turns a tap into its use.
 * All of that is read afresh from the backpack by the type in m_data; Refresh draws it, on events
 * and when Tick sees the sale state change. A tap passes the checks in OnClickBoostBtn and then
 * goes to TakeUp, or to WhenBusy if the board can't take one up, from where TakeUp may be called
 * later. TakeUp buys one first if need be. Tick also measures how long the button has stood still,
 * which the tap check relies on.
 */
#include "boosters/use/UICtrlBoostItem.h"

#include "app/device/AudiosManager.h"
#include "board/moves/FSM.h"
#include "boosters/BoosterPurchase.h"
#include "boosters/BoostUseManager.h"
#include "boosters/cards/UICtrlBoostItemPre.h"
#include "boosters/hints/BoostTipsManager.h"
#include "boosters/use/UICtrlUseBoostInGame.h"
#include "config/GameTable.h"
#include "config/tables/IconTable.h"
#include "core/utils/Objects.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/ui/RewardTarget.h"
#include "ui/core/SecondTap.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace boosters {
namespace {

using engine::On;
using level::LevelManager;
using player::User;
using rewards::BackpackManager;

constexpr float kToRead = 1;  // seconds that a button has to stand before a tap is meant for it

bool IsReplay() { return User::Instance().CurPlayMode == player::PlayMode::Replay; }

// What the end of a level settles is none of its buttons' business.
bool IsLevelDecided() { return LevelManager::Instance().State != board::CurLevelState::None; }

}  // namespace

const BoostProductTableData* UICtrlBoostItem::CurrentBoostProductData() const {
  const auto* item = BackpackManager::Instance().GetDisplayDBBackpackItem(m_data);
  return item ? BackpackManager::GetBoostProduct(item->itemId) : nullptr;
}

// A replay counts as an empty stock, whatever the backpack holds.
int UICtrlBoostItem::Count() const {
  const auto* item = BackpackManager::Instance().GetDisplayDBBackpackItem(m_data);
  return item && !IsReplay() ? item->count : 0;
}

// A type without a row in the backpack counts as locked, in a replay too; a replay lifts only the
// lock of a row that is there.
bool UICtrlBoostItem::IsLocked() const {
  const auto* item = BackpackManager::Instance().GetDisplayDBBackpackItem(m_data);
  return !item || (item->isLocked && !IsReplay());
}

bool UICtrlBoostItem::IsFree() const {
  return !IsLocked() && BackpackManager::Instance().FreeItemType == m_data;
}

bool UICtrlBoostItem::IsForSale() const { return !IsLocked() && !IsFree() && Count() < 1; }

void UICtrlBoostItem::RegisterEvent() {
  AddUIClickEvent(uiview->click_Btn, [this] { OnClickBoostBtn(); });
  AddEvent(rewards::event::UpdateBoostItem, On<&UICtrlBoostItem::OnUpdateBoostItem>(this));
  AddEvent(level::event::OnUnlockAniDone, On<&UICtrlBoostItem::Refresh>(this));
}

// What is bought in the middle of a level flies here.
void UICtrlBoostItem::InitCtrl() {
  uiview->click_Btn->GetNode().Add<rewards::RewardTarget>()->ItemTypes = {m_data};
}

void UICtrlBoostItem::OnUpdateBoostItem(boosters::ItemType type) {
  if (type == m_data && !IsLevelDecided()) Refresh();
}

// ---------------------------------------------------------------- seen

void UICtrlBoostItem::Refresh() {
  const BoostProductTableData* product = CurrentBoostProductData();
  // Without a product the button keeps the look it had.
  if (!product) return;
  const bool isLocked = IsLocked(), isFree = IsFree(), isEmpty = Count() < 1, isForSale = IsForSale();
  core::Utils::SetSprite(uiview->icon_Img, config::GameTable::IconTableAsset.GetIcon(product->IconId));
  // Locked is asked first, then for sale; blue is left for those that are free or in stock.
  ShowGround(isLocked ? Ground::Gray : isForSale ? Ground::Orange : Ground::Blue);
  // A locked booster still shows its icon if the player already has some of it.
  uiview->IconRoot.SetActive(!isLocked || !isEmpty);
  uiview->Locked.SetActive(isLocked);
  uiview->FreeRoot_obj.SetActive(isFree);
  uiview->PurchaseGroup_obj.SetActive(isForSale);
  uiview->PurchaseCount_txt->SetString(std::to_string(product->PreisGemPrice));
  uiview->LockedLevel_txt->SetString(WithLevel(kLevelText, *product));
  // A free one passes 0, which hides the red badge, so that the stock doesn't show beside the free
  // mark.
  UpdateCountInUI(isFree ? 0 : Count());
}

void UICtrlBoostItem::ShowGround(Ground ground) {
  // Ground is the index into this list, so both must keep the same order; Orange, the second,
  // gives ui_common_button_orange and the lip image adds _lip to that.
  static constexpr std::string_view kGrounds[] = {"ui_common_button_blue", "ui_common_button_orange",
                                                  "ui_common_button_gray"};
  const std::string sprite(kGrounds[size_t(ground)]);
  core::Utils::SetSprite(uiview->BgLeftImg, sprite);
  core::Utils::SetSprite(uiview->BgLipImg, sprite + "_lip");
}

void UICtrlBoostItem::UpdateCountInUI(int count) {
  uiview->RedBG_obj.SetActive(count > 0);
  uiview->count_Num->SetString(std::to_string(count));
}

void UICtrlBoostItem::PlayRemindAni() {
  engine::Node& button = uiview->click_Btn->GetNode();
  engine::KillTweens(&button, true);
  engine::TweenPunchScale(&button, {0.16f, 0.16f, 0}, 0.6f, 6, 0.6f);
}

// Only starts the effect; Tick counts m_unlockTimer down and switches it off after these seconds.
float UICtrlBoostItem::PlayUnlockAni() {
  constexpr float kSeconds = 0.7f;
  m_unlockTimer = kSeconds;
  uiview->RemindEffect_obj.SetActive(true);
  PlayRemindAni();
  return kSeconds;
}

void UICtrlBoostItem::OnShowBoostTips() {
  constexpr float kPulse = 0.5f;  // seconds
  const BoostProductTableData* product = CurrentBoostProductData();
  if (!product || IsLocked()) return;
  uiview->RemindEffect_obj.SetActive(true);
  // Loops without end, so the button pulses until StopBoostAnimation is called.
  engine::TweenScale(&uiview->click_Btn->GetNode(), 1.12f, kPulse)
      .SetLoops(-1, engine::LoopType::Yoyo)
      .SetEase(engine::Ease::InOutSine);
  BoostTipsManager::Instance().BoostTipsShowEvent(Count() < 1 ? BoostTipWay::NoBoost : BoostTipWay::HaveBoost,
                                                  product->ID);
}

void UICtrlBoostItem::StopBoostAnimation() {
  engine::KillTweens(&uiview->click_Btn->GetNode());
  // A tween that is cut off leaves the button at some scale between 1 and 1.12, so it is set back
  // by hand.
  uiview->click_Btn->GetNode().SetLocalScale(1);
  uiview->RemindEffect_obj.SetActive(false);
}

void UICtrlBoostItem::Tick() {
  const engine::Vec3 place = uiview->GetNode().Position();
  // Compares with the last step, so it has to come before m_place and m_wasForSale are overwritten
  // below. A button that slides in starts at 0 in each step that moves it, and so does one whose
  // last piece was just used, so a quick second tap buys nothing.
  const bool isForSale = IsForSale(), isNew = place != m_place || (isForSale && !m_wasForSale);
  m_hasStood = isNew ? 0 : m_hasStood + engine::Time::StepLength();
  m_place = place;
  // Once the level is decided the exchange is skipped as well, so neither the look nor
  // m_wasForSale changes any more.
  if (!IsLevelDecided() && std::exchange(m_wasForSale, isForSale) != isForSale)
    Refresh();  // one that he had for a day may run out
  if (m_unlockTimer > 0 && (m_unlockTimer -= engine::Time::StepLength()) <= 0) {
    uiview->RemindEffect_obj.SetActive(false);
  }
}

// ---------------------------------------------------------------- touched

bool UICtrlBoostItem::CanTakeUp() {
  return board::FSM::Instance().IsFinished() && LevelManager::Instance().IsReady() &&
         !BoostUseManager::Instance().IsUseBoost() && !BoostTipsManager::Instance().BoostTipBegin();
}

void UICtrlBoostItem::OnClickBoostBtn() {
  const BoostUseManager& boosters = BoostUseManager::Instance();
  // While another booster waits for its cell, a tap here does nothing. While one is playing, the
  // tap goes on and ends in WhenBusy, because CanTakeUp refuses it.
  const bool isAiming = boosters.IsUseBoost() && !boosters.IsPlaying();
  if (IsReplay() || isAiming || !LevelManager::Instance().IsReady()) return;
  if (m_hasStood < kToRead) return;  // the tap was meant for what lay here, or for the last one in stock
  app::AudiosManager::Instance().PlayOneShot(m_BoostersSelAudio);
  const BoostProductTableData* product = CurrentBoostProductData();
  if (!product) return;
  // Records whether a price was showing at the moment of the tap. If two taps reach for the last
  // one in stock, the second may be taken up only when none is left; it was made without a price,
  // so it buys nothing.
  m_isPriceAgreed = IsForSale();
  if (IsLocked()) {
    ui::UICtrlCommonToast::OpenUI(WithLevel(kOpensAtText, *product));
  } else if (CanTakeUp()) {
    TakeUp();
  } else if (WhenBusy) {
    WhenBusy();
  }
}

void UICtrlBoostItem::TakeUp() {
  const BoostProductTableData* product = CurrentBoostProductData();
  // Read before HasOneToUse, which may buy. The difference afterwards is what was paid: 900 before
  // and 800 after hands on 100, and 0 if nothing was bought.
  const int coins = User::Instance().Gems;
  if (!HasOneToUse()) return;
  // The product is looked up again, as a purchase can change which row is used first.
  UICtrlUseBoostInGame::OpenUI(
      {CurrentBoostProductData(), &uiview->GetNode(), coins - User::Instance().Gems});
  ui::KeepSecondTap();  // it would put the booster away
  StopBoostAnimation();
  BoostTipsManager::Instance().BoostTipsClickEvent(product->ID);
}

// A tap buys one pack at most, whatever comes of it, and none if the button showed no price.
bool UICtrlBoostItem::HasOneToUse() {
  if (IsFree() || Count() > 0) return true;
  // Buying is reached only with none free and none in stock, and the count is read again
  // afterwards, so a purchase that brought nothing doesn't open the booster.
  return m_isPriceAgreed && BuyBooster(*CurrentBoostProductData()) && Count() > 0;
}

}  // namespace boosters
