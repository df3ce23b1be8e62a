/*
 * Runs the wardrobe: it fills four lists with cells, keeps what the player has chosen, and writes
 * it to TeamManager and User once he saves. InitCtrl adds the heads, OnShow takes over what is
 * worn now and starts a task that adds the other cells over several frames. A tap on a cell
 * changes only the m_curSelect ids, and ShowChosen then brings marks, preview and save button in
 * line with them. Badges and a newly fetched social picture don't wait for saving.
 */
#include "home/profile/UICtrlHeadSetting.h"

#include <algorithm>

#include "account/LoginReports.h"
#include "account/SaveProgress.h"
#include "account/ThirdPartyLoginManager.h"
#include "analytics/Report.h"
#include "cards/ui/CardWindows.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "events/season/SeasonActivityManager.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/profile/UIItemHeadSettingCell.h"
#include "player/HeadPictures.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "social/TeamManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {
namespace {

using account::ThirdPartyLoginManager;
using engine::On;
using player::User;
using player::UserAvatarData;
using social::TeamManager;

constexpr int kLevelText = 911000;
constexpr int VIP_LOCKED_FRAME_TIP_ID = 24511, SVIP_LOCKED_FRAME_TIP_ID = 24512;
constexpr int VIP_LOCKED_NAME_STYLE_TIP_ID = 24513, SVIP_LOCKED_NAME_STYLE_TIP_ID = 24514;

// The last word counts, also when many locked looks are tapped in a row.
void Tell(int textId) { ui::UICtrlCommonToast::OpenInstead(config::GameTable::GetStr(textId)); }

// What has changed on the player hops.
void Hop(engine::Node& node) {
  constexpr float kHop = 0.13f, kSeconds = 0.32f;
  engine::KillTweens(&node);
  node.SetLocalScale(1);
  engine::TweenPunchScale(&node, {kHop, kHop, 0}, kSeconds, 2);
}

// Hides the badge at zero. Both the badge and the label within it may be absent from a layout.
void ShowCount(const ui::Part<engine::Node>& badge, int count) {
  badge.SetActive(count > 0);
  if (!badge) return;
  if (auto* label = badge->GetInChildren<ui::SimpleTextMeshPro>(true))
    label->SetString(std::to_string(count));
}

// Decides whether a row gets a cell. A badge with a precondition depends on that alone: with
// PreConditionId 20001 it is offered exactly when badgeList contains 20001. A badge without one
// needs at least one event, and must then pass the last line like any other look.
bool IsOffered(const HeadIconChooseTableData& row) {
  if (row.Type == HeadIconType::Badge) {
    if (row.PreConditionId != -1) return UserAvatarData::Instance().badgeList.Contains(row.PreConditionId);
    if (row.GetActivityIds().empty()) return false;
  }
  const bool isHead = row.Type == HeadIconType::defaultHead;
  // Until the heads have arrived, one without a picture is left out. Afterwards a missing picture
  // no longer keeps its cell away.
  if (isHead && !AreHeadsHere() && !GameTable::HeadIconTableAsset.GetIcon(row.HeadIconId)) return false;
  if (row.IsFrame() && !UIItemCommonHead::IsFrameAssetReady(row.HeadIconId)) return false;
  if (row.IsNameStyle() && !UINickNameStyle::IsNickNameStyleAssetReady(row.HeadIconId)) return false;
  return row.IsVisible() || row.IsUnlock();
}

}  // namespace

// ---------------------------------------------------------------- the page

void UICtrlHeadSetting::RegisterEvent() {
  AddUIClickEvent(uiview->SaveBtn, [this] { OnClickSave(); });
  AddUIClickEvent(uiview->EditNameBtn, [this] { EditName(); });
  uiview->TabGroupCtrl->OnTabChanged.Add(On<&UICtrlHeadSetting::ShowTab>(this));
  uiview->InputName_input->Changed.Add(On<&UICtrlHeadSetting::OnNameTyped>(this));
  AddEvent(social::event::OnChangeHeadBadgeId, On<&UICtrlHeadSetting::ShowChosen>(this));
  AddEvent(event::OnAvatarDecorationResourceReady,
           On<&UICtrlHeadSetting::OnAvatarDecorationResourceReady>(this));
  AddEvent(account::event::OnUpdateChannelLoginState, On<&UICtrlHeadSetting::RefreshMarks>(this));
  AddEvent(player::event::SeasonActivityGoldenStateChange,
           On<&UICtrlHeadSetting::OnSeasonActivityGoldenStateChange>(this));
}

void UICtrlHeadSetting::InitCtrl() {
  m_PlayerHead = UIItemCommonHead::OpenUI(uiview->PlayerHeadRoot_tra.Get());
  if (m_PlayerHead) m_PlayerHead->SetIsSelf(true);
  // Added before the table's heads, so that its cell comes first.
  if (account::SaveProgress::IsPossible() || account::ThirdPartyLoginManager::Instance().IsFacebookLoggedIn())
    AddCell(UIItemHeadSettingCell::SocialRow);
  // The limit is the number of rows, which can't be exceeded, so all offered heads are added in
  // this one call.
  AddCells(Heads, GameTable::HeadIconChooseTableAsset.Rows().size());
}

// The chosen ids and the name must be set before EndEditing: it ends in ShowName, which compares
// them with what is worn to set the save button.
void UICtrlHeadSetting::OnShow() {
  const TeamManager& looks = TeamManager::Instance();
  m_curSelectHeadId = looks.GetHeadId();
  m_curSelectFrameId = looks.GetFrameId();
  m_curSelectNameStyleId = User::Instance().GetNameStyleId(User::DEFAULT_NAME_STYLE_ID);
  m_name = looks.GetName();
  if (uiview->LevelText) {
    uiview->LevelText->SetString(
        engine::FormatText(config::GameTable::GetStr(kLevelText), User::Instance().MaxLevel.Get()));
  }
  EndEditing();
  RefreshMarks();
  ShowChosen();
  AddOtherCells(Alive()).Start();
  analytics::Report("Profile_Edit_Show", {{"page_from", m_data.from}});
}

// The open tab is never left through ShowTab, so its marks for new looks are cleared here.
void UICtrlHeadSetting::OnEnd() { ForgetNewOnes(m_tab); }

// ---------------------------------------------------------------- lists

UICtrlHeadSetting::Tab UICtrlHeadSetting::TabOf(const HeadIconChooseTableData& row) {
  // Whatever is no frame, name style or badge falls to Heads, so a new HeadIconType lands there
  // unless it is handled here.
  if (row.IsFrame()) return Frames;
  if (row.IsNameStyle()) return NameStyles;
  return row.Type == HeadIconType::Badge ? Badges : Heads;
}

engine::Node* UICtrlHeadSetting::ListOf(Tab tab) const {
  // Indexed by Tab, so the order must be that of the enum: heads, frames, badges, name styles.
  const std::array lists{&uiview->ContentListHead, &uiview->ContentListFrame, &uiview->ContentListBadge,
                         &uiview->ContentListNameStyle};
  return lists[tab]->Get();
}

void UICtrlHeadSetting::AddCell(const HeadIconChooseTableData& row) {
  UIItemHeadSettingCell* cell = UIItemHeadSettingCell::OpenUI(ListOf(TabOf(row)), row);
  if (!cell) return;
  // Only cells that could be opened get this far; m_cells holds no null from here.
  cell->OnClick = [this](UIItemHeadSettingCell& tapped) { OnClickCell(tapped); };
  m_cells.push_back(cell);
}

// Also once looks have arrived that had to be fetched: those that are there stay.
bool UICtrlHeadSetting::AddCells(Tab tab, size_t most) {
  // Each call starts again at the first row and skips icon ids that have a cell, so of two rows
  // with one HeadIconId only the first is shown. With ten rows to add and a limit of 4, the calls
  // add 4, 4 and 2; the first two return false, because a further row was waiting, and the third
  // returns true.
  const size_t before = m_cells.size();
  for (const HeadIconChooseTableData& row : GameTable::HeadIconChooseTableAsset.Rows()) {
    if (TabOf(row) != tab) continue;
    const bool isThere =
        std::ranges::any_of(m_cells, [&](const auto& cell) { return cell->IconId() == row.HeadIconId; });
    if (isThere || !IsOffered(row)) continue;
    if (m_cells.size() - before == most) return false;
    AddCell(row);
  }
  return true;
}

// What isn't seen yet comes in the next frames, a few in each: all at once would hold one up.
engine::Task<> UICtrlHeadSetting::AddOtherCells([[maybe_unused]] engine::CancelToken owner) {
  constexpr size_t kCellsAFrame = 4;
  for (Tab tab : {Heads, Frames, Badges, NameStyles}) {
    do {
      // The wait comes before each batch, also before the first. A second run may start while this
      // one waits, when a fetched look arrives; since AddCells checks and adds without a pause, no
      // look gets two cells.
      co_await engine::NextFrame();
    } while (!AddCells(tab, kCellsAFrame));
  }
  // The chosen look's cell may have been missing when OnShow marked it, so the marks are set once
  // more.
  ShowChosen();
}

// Each list lies in a view, in a scrolling one.
void UICtrlHeadSetting::ShowTab(int tab) {
  // The exchange yields the tab that is being left, and its new looks now count as seen. On the
  // first call that is -1, which clears nothing. It comes before RefreshMarks, so that the counts
  // shown are the new ones.
  ForgetNewOnes(std::exchange(m_tab, tab));
  for (int i = 0; i < TabCount; ++i) {
    if (engine::Node* list = ListOf(Tab(i))) list->Parent()->Parent()->SetActive(i == tab);
  }
  RefreshMarks();
}

void UICtrlHeadSetting::ForgetNewOnes(int tab) {
  if (tab == Frames) User::Instance().ClearNewFrameFlag();
  if (tab == Badges) User::Instance().ClearNewBadgeFlag();
  if (tab == NameStyles) User::Instance().ClearNewNameStyleFlag();
}

void UICtrlHeadSetting::RefreshMarks() {
  const UserAvatarData& looks = UserAvatarData::Instance();
  ShowCount(uiview->GreenPoint, looks.newFrameList.Count());
  ShowCount(uiview->BadgeTabRedPoint, looks.newBadgeList.Count());
  ShowCount(uiview->NameStyleTabRedPoint, looks.newNameStyleList.Count());
  for (const auto& cell : m_cells) cell->Refresh();
}

// ---------------------------------------------------------------- choosing

void UICtrlHeadSetting::OnClickCell(UIItemHeadSettingCell& cell) {
  // The order of the checks matters: badges leave at once for their own window, a name style loses
  // its new mark even when it is locked, and a locked look gives its hint before anything can be
  // chosen.
  const HeadIconChooseTableData& row = *cell.Data;
  if (TabOf(row) == Badges) {
    cards::UICtrlCollectCardsBadgePop::OpenUI({.badgeId = row.HeadIconId, .isFromBackpack = true});
    return;
  }
  if (row.IsNameStyle()) {  // seen by now
    User::Instance().RemoveNewNameStyleFlag(row.HeadIconId);
    RefreshMarks();
  }
  if (cell.IsLock()) return ShowHint(row);
  // Without a sign-in there is no picture to choose yet, so the choice is left to
  // FetchSocialPicture.
  if (row.HeadIconId == SocialPicture && !ThirdPartyLoginManager::Instance().IsFacebookLoggedIn())
    return FetchSocialPicture(Alive()).Start();
  switch (TabOf(row)) {
    case Heads:
      m_curSelectHeadId = row.HeadIconId;
      break;
    case Frames:
      m_curSelectFrameId = row.HeadIconId;
      break;
    // Badges have returned above, so only name styles get here.
    default:
      m_curSelectNameStyleId = row.HeadIconId;
  }
  ShowChosen();
  Hop(row.IsNameStyle() ? uiview->PlayerName->GetNode() : *uiview->PlayerHeadRoot_tra);
}

// He has signed in for it: so it is put on as soon as it is there.
engine::Task<> UICtrlHeadSetting::FetchSocialPicture(engine::CancelToken owner) {
  constexpr auto kService = account::LoginChannelType::facebook;
  account::TrackLoginClick(kService, "profile");
  co_await ThirdPartyLoginManager::Instance().SignIn(kService, account::LoginClickPage::SettingPage);
  // A sign-in that was broken off, or a picture that didn't load, leaves the choice as it was.
  if (!ThirdPartyLoginManager::Instance().IsFacebookLoggedIn()) co_return;
  const auto picture = co_await player::HeadPictures::Load(OwnSocialPicture(), owner);
  if (!picture) co_return;
  m_curSelectHeadId = SocialPicture;
  // Takes the frame that is worn, not the chosen one: a frame that was only tried on stays
  // unsaved.
  TeamManager::Instance().SetHead(SocialPicture, TeamManager::Instance().GetFrameId());
  ShowChosen();
}

void UICtrlHeadSetting::ShowHint(const HeadIconChooseTableData& row) const {
  int hint = row.TipsId;
  // While the higher season pass is on, locked season looks name the pass that they belong to; all
  // others keep the hint of their row.
  if (events::SeasonActivityManager::Instance().IsSvipOn()) {
    const bool isSvip = row.IsSvipSeasonCosmetic();
    if (row.Type == HeadIconType::seasonFrame)
      hint = isSvip ? SVIP_LOCKED_FRAME_TIP_ID : VIP_LOCKED_FRAME_TIP_ID;
    if (row.Type == HeadIconType::SeasonNameStyle)
      hint = isSvip ? SVIP_LOCKED_NAME_STYLE_TIP_ID : VIP_LOCKED_NAME_STYLE_TIP_ID;
  }
  Tell(hint);
}

// Each tab has a single flag, which is moved from cell to cell. It is hidden while the chosen look
// has no cell, as can happen until AddOtherCells is done. The array follows the order of Tab.
void UICtrlHeadSetting::MarkChosen(Tab tab, int iconId) {
  const std::array flags{&uiview->SelectHeadFlag, &uiview->SelectFrameFlag, &uiview->SelectBadgeFlag,
                         &uiview->SelectNameStyleFlag};
  const ui::Part<engine::Node>& flag = *flags[tab];
  const auto cell = std::ranges::find_if(
      m_cells, [&](const auto& c) { return TabOf(*c->Data) == tab && c->IconId() == iconId; });
  flag.SetActive(cell != m_cells.end());
  if (!flag || cell == m_cells.end() || !(*cell)->SelectRoot_tra) return;
  flag->SetParent((*cell)->SelectRoot_tra.Get(), false);
  flag->SetLocalPosition({});
}

void UICtrlHeadSetting::ShowChosen() {
  MarkChosen(Heads, m_curSelectHeadId);
  MarkChosen(Frames, m_curSelectFrameId);
  // The badge is read from what is worn, since this page keeps no choice of its own for it.
  MarkChosen(Badges, TeamManager::Instance().GetAvatarBadge());
  MarkChosen(NameStyles, m_curSelectNameStyleId);
  if (m_PlayerHead) {
    m_PlayerHead->SetHeadIcon(m_curSelectHeadId);
    m_PlayerHead->SetFrameIcon(m_curSelectFrameId, false);
  }
  for (const auto& cell : m_cells) cell->ShowHeadInFrame(m_curSelectHeadId);
  // Marks the heads' tab when the heads have arrived and the chosen one still has no picture. The
  // social picture is exempt.
  uiview->HeadTabRedPoint.SetActive(m_curSelectHeadId != SocialPicture && AreHeadsHere() &&
                                    !GameTable::HeadIconTableAsset.GetIcon(m_curSelectHeadId));
  uiview->PlayerName->SetStyleId(m_curSelectNameStyleId);
  // Comes last because it also sets the save button, which depends on the ids shown above.
  ShowName();
}

// ---------------------------------------------------------------- saving

bool UICtrlHeadSetting::IsHeadChanged() const {
  // Head and frame count as one change, as SetHead stores them together.
  const TeamManager& looks = TeamManager::Instance();
  return m_curSelectHeadId != looks.GetHeadId() || m_curSelectFrameId != looks.GetFrameId();
}
bool UICtrlHeadSetting::IsStyleChanged() const {
  // The same default as in OnShow; with another one, a player without a style would seem to have
  // changed it.
  return m_curSelectNameStyleId != User::Instance().GetNameStyleId(User::DEFAULT_NAME_STYLE_ID);
}

void UICtrlHeadSetting::OnClickSave() {
  // Trims the name, or brings the old one back if it is empty, before it is compared and checked.
  // An unchanged name isn't checked, so a new head can be saved whatever the name is.
  EndEditing();
  if (!IsRenamed() || IsNameFineOrSays()) Answer([this] { Save(); });
}

void UICtrlHeadSetting::Save() {
  const std::string headId = std::to_string(m_curSelectHeadId);
  // Worked out before the setters below, because IsRenamed and IsHeadChanged compare with the
  // values that those replace. The style has no word of its own: a change of style alone is
  // reported as "none".
  const char* change = IsRenamed() ? (IsHeadChanged() ? "name_and_picture" : "name")
                                   : (IsHeadChanged() ? "headpicture" : "none");
  analytics::Report("ChangeName_Save_Click", {{"profile_picture_id", headId}, {"change_content", change}});
  // Read before SetName, to tell a change of name from a first one: without an earlier name the
  // last report is left out.
  const bool hadName = !User::Instance().PlayerName->empty();
  if (IsRenamed()) TeamManager::Instance().SetName(m_name);
  if (IsHeadChanged()) TeamManager::Instance().SetHead(m_curSelectHeadId, m_curSelectFrameId);
  if (IsStyleChanged()) User::Instance().SetNameStyleId(m_curSelectNameStyleId);
  analytics::Report(
      "Profile_Edit_Save",
      {{"picture_id", headId}, {"frame_id", std::to_string(m_curSelectFrameId)}, {"page_from", m_data.from}});
  if (hadName)
    analytics::Report("ChangeName_Save_Success",
                      {{"profile_picture_id", headId}, {"change_content", change}});
}

}  // namespace home
