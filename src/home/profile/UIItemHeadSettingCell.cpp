/*
 * Shows one entry of the wardrobe and reports taps on it. Fill switches on the part that fits the
 * kind of row, be it picture, frame or name, and ends in Refresh, which can be called again later
 * to update the lock and the new mark. The social picture is the exception: it has no table entry,
 * so Refresh loads it over the network picture loader and shows a stand-by sprite meanwhile.
 * Recycle gives back the nested frame and name style before the cell itself goes.
 */
#include "home/profile/UIItemHeadSettingCell.h"

#include "account/LinkedAccountsData.h"
#include "assets/AssetManager.h"
#include "core/utils/Objects.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/HeadPictures.h"
#include "player/UserAvatarData.h"
#include "ui/core/GUIManager.h"

namespace home {
namespace {

constexpr char ANIM_TO_SHAKE_LOCK[] = "ui_anim_everlastingtreasure_lock";

}  // namespace

// Static, because a cell keeps a pointer to its row.
const HeadIconChooseTableData UIItemHeadSettingCell::SocialRow{.HeadIconId = SocialPicture};

UIItemHeadSettingCell* UIItemHeadSettingCell::OpenUI(engine::Node* parent,
                                                     const HeadIconChooseTableData& row) {
  auto* cell = ui::GUIManager::Instance().AddUIItem<UIItemHeadSettingCell>(parent);
  if (cell) cell->Fill(row);
  return cell;
}

void UIItemHeadSettingCell::Fill(const HeadIconChooseTableData& row) {
  // The row is not copied, so it has to outlive the cell.
  Data = &row;
  AddUIClickEvent(Head_btn, [this] { OnTapped(); });
  Head_img.SetActive(!row.IsFrame() && !row.IsNameStyle());
  FrameRoot.SetActive(row.IsFrame());
  NameItem.SetActive(row.IsNameStyle());
  NameText.SetActive(row.Type == HeadIconType::Badge);
  if (NameText && row.NameId != 0) NameText->SetString(row.NameId);
  if (row.IsFrame()) {
    m_frame = UIItemCommonHead::OpenUI(FrameRoot.Get());
    if (m_frame) m_frame->SetFrameIcon(row.HeadIconId, false);
  } else if (row.IsNameStyle()) {
    NameItem->SetStyleId(row.HeadIconId).SetAlignment(engine::TextAlign::Center).SetSelfName();
  } else if (row.HeadIconId != SocialPicture) {
    // The social head is left out here, as Refresh takes care of its picture.
    core::Utils::SetSprite(Head_img, GameTable::HeadIconTableAsset.GetIcon(row.HeadIconId));
  }
  Refresh();
}

int UIItemHeadSettingCell::IconId() const { return Data ? Data->HeadIconId : 0; }
// A cell without a row counts as locked.
bool UIItemHeadSettingCell::IsLock() const { return !Data || !Data->IsUnlock(); }

bool UIItemHeadSettingCell::IsNew() const {
  const auto& looks = player::UserAvatarData::Instance();
  // The id is looked up in all three lists, whatever the kind of the row.
  return looks.newFrameList.Contains(IconId()) || looks.newBadgeList.Contains(IconId()) ||
         looks.newNameStyleList.Contains(IconId());
}

void UIItemHeadSettingCell::Refresh() {
  Lock_obj.SetActive(IsLock());
  New_obj.SetActive(IsNew());
  if (IconId() != SocialPicture) return;
  // Each Refresh starts the load afresh, so the one before is cancelled first.
  m_picture.Cancel();
  core::Utils::SetSprite(Head_img, assets::AssetManager::LoadSprite("ui_default_head_facebook"));
  ShowSocialPicture(m_picture.Token()).Start();
}

std::string OwnSocialPicture() {
  return account::LinkedAccountsData::Instance().GetChannelHeadUrl(account::LoginChannelType::facebook);
}

engine::Task<> UIItemHeadSettingCell::ShowSocialPicture(engine::CancelToken wanted) {
  if (const auto picture = co_await player::HeadPictures::Load(OwnSocialPicture(), wanted))
    Head_img->sprite = picture;
}

void UIItemHeadSettingCell::ShowHeadInFrame(int headId) {
  if (m_frame) m_frame->SetHeadIcon(headId);
}
void UIItemHeadSettingCell::ShowName(const std::string& name) {
  if (Data && Data->IsNameStyle()) NameItem->SetName(name);
}

void UIItemHeadSettingCell::OnTapped() {
  // A locked cell shakes and still reports the tap, so whoever sets OnClick must look at IsLock
  // itself.
  if (IsLock()) PlayRootAnimation(Lock_ani, ANIM_TO_SHAKE_LOCK);
  if (OnClick) OnClick(*this);
}

void UIItemHeadSettingCell::Recycle(float delay) {
  OnClick = {};
  // A copy of the list, so that destroying the marks can't disturb the loop.
  const auto marks = SelectRoot_tra ? SelectRoot_tra->Children() : std::vector<engine::Node*>();
  for (engine::Node* mark : marks) mark->Destroy();  // the page's, which ends
  m_picture.Cancel();
  // The frame is an item of its own with listeners and a pooled node, which its own Recycle
  // releases.
  if (m_frame) m_frame->Recycle();
  m_frame = {};
  if (NameItem) NameItem->TryRecycleNickNameStyle();
  UIItemBase::Recycle(delay);
}

}  // namespace home
