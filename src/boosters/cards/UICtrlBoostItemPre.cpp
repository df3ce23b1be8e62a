/*
 * Draws one booster from its backpack row and turns taps into entries of User::SelectedBoostList.
 * OnInitBoost has to come first, as it sets the type by which the row is found. The row is looked
 * up anew at each use, so that Refresh shows what the backpack holds at that moment. Only a row
 * with a deadline is copied, to m_timed, which Tick counts down until OnTimeIsOver spends it.
 */
#include "boosters/cards/UICtrlBoostItemPre.h"

#include "app/device/AudiosManager.h"
#include "boosters/cards/UICtrlBoostItemPurchase.h"
#include "config/GameTable.h"
#include "config/tables/IconTable.h"
#include "core/time/Countdown.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace boosters {

using engine::On;
using player::User;
using rewards::BackpackManager;

std::string WithLevel(int text, const BoostProductTableData& product) {
  return engine::FormatText(config::GameTable::GetStr(text), product.UnlockLevel);
}

// A lollipop comes as the super one once that is earned.
engine::Asset<engine::Sprite> IconOnCard(const BoostProductTableData& product) {
  constexpr int kSuperColorBombIcon = 1097;
  const bool isSuper =
      product.ItemType == ItemType::SameColor && events::SuperColorActivityManager::Instance().IsBombActive();
  return config::GameTable::IconTableAsset.GetIcon(isSuper ? kSuperColorBombIcon : product.IconId);
}

// May be null, so the questions below test it: without a row the count is 0, the booster is
// locked, and Refresh leaves the view as it was.
const rewards::BackpackItem* UICtrlBoostItemPre::Item() const {
  return BackpackManager::Instance().GetDisplayDBBackpackItem(m_itemType);
}
const BoostProductTableData* UICtrlBoostItemPre::Product() const {
  return Item() ? BackpackManager::GetBoostProduct(Item()->itemId) : nullptr;
}
int UICtrlBoostItemPre::Count() const { return Item() ? Item()->count : 0; }
bool UICtrlBoostItemPre::IsUnlimited() const { return Item() && Item()->limitCondition == db::enUnlimited; }
bool UICtrlBoostItemPre::HasTime() const {
  return IsUnlimited() || (Item() && Item()->limitCondition == db::enLimited);
}
bool UICtrlBoostItemPre::IsCurrentSelected() const {
  const auto& chosen = User::Instance().SelectedBoostList;
  return Item() && std::find(chosen.begin(), chosen.end(), Item()->itemId) != chosen.end();
}
// A normal row carries its own lock. A row with a deadline goes by other signs: it is locked while
// an unlock by purchase is still due, or when it holds none.
bool UICtrlBoostItemPre::IsLocked() const {
  if (!Item()) return true;
  if (Item()->limitCondition == db::enNormal) return Item()->isLocked;
  return BackpackManager::Instance().IsUnlockGameBeforBoostByBuy() || Count() < 1;
}

void UICtrlBoostItemPre::RegisterEvent() {
  AddUIClickEvent(uiview->click_Btn, [this] { OnClickBoostBtn(); });
  AddEvent(rewards::event::UpdateBoostItem, On<&UICtrlBoostItemPre::OnUpdateBoostItem>(this));
  AddEvent(level::event::OnUnlockAniDone, On<&UICtrlBoostItemPre::Refresh>(this));
  AddEvent(level::event::OnAutoClickBoost, On<&UICtrlBoostItemPre::OnAutoClickBoost>(this));
}

void UICtrlBoostItemPre::OnInitBoost(int itemType) {
  m_itemType = ItemType(itemType);
  Refresh();
}

void UICtrlBoostItemPre::OnUpdateBoostItem(ItemType type) {
  if (type == m_itemType) Refresh();
}

// ---------------------------------------------------------------- seen

void UICtrlBoostItemPre::Refresh() {
  const BoostProductTableData* product = Product();
  if (!product) return;
  // An unlimited one looks selected even when its id isn't in the list. A locked one never does.
  const bool isLocked = IsLocked(), isSelected = !isLocked && (IsUnlimited() || IsCurrentSelected());
  core::Utils::SetSprite(uiview->icon_Img, IconOnCard(*product));
  core::Utils::SetSprite(uiview->BgLeftImg, isSelected ? "ui_boostitem_select_bg" : "ui_boostitem_normal_bg");
  uiview->icon_Img.SetActive(!isLocked);
  uiview->Locked.SetActive(isLocked);
  uiview->LockedLevel_txt->SetString(WithLevel(kLevelText, *product));
  uiview->selected_Obj.SetActive(isSelected);
  uiview->PurchaseGroup_obj.SetActive(!isLocked && Count() < 1);
  uiview->BoostLimted_obj.SetActive(!isLocked && HasTime());
  // The number gives way to the mark of selection: with 3 in the backpack it reads 3, and a tap
  // that selects the booster hides it. One with a deadline that isn't unlimited can show clock and
  // number together.
  uiview->NumBgRoot.SetActive(!isLocked && !isSelected && !IsUnlimited() && Count() > 0);
  uiview->count_Txt->SetString(std::to_string(Count()));
  m_timed = HasTime() ? std::optional(*Item()) : std::nullopt;
  // No time that is still running equals -1, so ShowTime writes the label afresh even if the new
  // row has as many seconds left as the old one.
  m_remainTime = -1;
  ShowTime();
}

void UICtrlBoostItemPre::ShowTime() {
  if (!m_timed) return;
  const int left = m_timed->deadlineTime - core::TimeUtils::GetTotalSecondsFromAppTime();
  // Stores the new value and compares the old one, so the text is only made when the second
  // changes: 65 after 65 stops here, 64 after 65 is written.
  if (std::exchange(m_remainTime, left) == left) return;
  uiview->BoostLimtedTimeCountDown_txt->SetString(core::TimeUtils::GetFormatCountDownStr(std::max(0, left)));
}

void UICtrlBoostItemPre::Tick() {
  ShowTime();
  // ShowTime has just brought m_remainTime up to date. At 1 the row still counts, at 0 or below it
  // is over.
  if (m_timed && m_remainTime < 1) OnTimeIsOver();
}

// It isn't played with any more. What comes next is shown: another row, or the price of one.
void UICtrlBoostItemPre::OnTimeIsOver() {
  // Copied out because Refresh replaces m_timed, and this row is needed until it is spent.
  const rewards::BackpackItem over = *m_timed;
  std::erase(User::Instance().SelectedBoostList, over.itemId);
  BackpackManager::Instance().SpendSpecialDBBackpackItem(over);
  Refresh();
}

// Changes the label alone, not the backpack. The next Refresh writes the real count over it.
void UICtrlBoostItemPre::UpdateCountInUI(int count) {
  uiview->count_Txt->SetString(std::to_string(count));
  Bounce(0.14f);
}

void UICtrlBoostItemPre::Bounce(float strength) {
  engine::Node& button = uiview->click_Btn->GetNode();
  // A bounce that still runs is ended first, or two of them would pull at the same scale.
  engine::KillTweens(&button, true);
  engine::TweenPunchScale(&button, {strength, strength, 0}, 0.5f, 6, 0.6f);
}

void UICtrlBoostItemPre::CloseRemindEffect() { engine::KillTweens(&uiview->click_Btn->GetNode(), true); }

void UICtrlBoostItemPre::PlayLimitedBoostSelectAnim() {
  // Despite the name, this goes by unlimited rows. One that merely has a deadline doesn't bounce.
  if (IsUnlimited()) Bounce(0.08f);
}

// ---------------------------------------------------------------- touched

void UICtrlBoostItemPre::OnClickBoostBtn() {
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  app::AudiosManager::Instance().PlayOneShot(m_BoostersSelAudio);
  const BoostProductTableData* product = Product();
  // An unlimited one can't be put back: the tap closes the guide and is heard, but changes
  // nothing. It enters the list through AddUnlimtedBoostToList.
  if (!product || IsUnlimited()) return;
  // The lock is asked about before the count, or a locked booster with a count of 0 would be
  // offered for sale.
  if (IsLocked()) {
    ui::UICtrlCommonToast::OpenUI(WithLevel(kOpensAtText, *product));
  } else if (Count() < 1) {
    UICtrlBoostItemPurchase::OpenUI({product});
  } else {
    Select(!IsCurrentSelected());
    Refresh();
    Bounce(0.08f);
  }
}

void UICtrlBoostItemPre::Select(bool isSelected) {
  auto& chosen = User::Instance().SelectedBoostList;
  // Erased first in either case, so an id stands in the list once at most, however often it is
  // selected. Item() isn't tested here; the callers have made sure of a row.
  std::erase(chosen, Item()->itemId);
  if (isSelected) chosen.push_back(Item()->itemId);
}

void UICtrlBoostItemPre::AddUnlimtedBoostToList() {
  if (IsUnlimited() && !IsLocked()) Select(true);
}

// One that was just bought is wanted.
void UICtrlBoostItemPre::OnAutoClickBoost(bool success, int itemType, int /*actionSpace*/) {
  // Takes the same path as a tap. As a tap toggles, one that is already selected has to be left
  // out, or it would be put back.
  if (success && ItemType(itemType) == m_itemType && !IsCurrentSelected()) OnClickBoostBtn();
}

}  // namespace boosters
