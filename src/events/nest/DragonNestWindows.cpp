#include "events/nest/DragonNestWindows.h"

#include <algorithm>

#include "activities/IconGuide.h"
#include "events/nest/M3DragonMgr.h"
#include "events/nest/UICtrlDragonNestMain.h"
#include "home/profile/UIItemCommonHead.h"
#include "social/PlayerRow.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

// ---------------------------------------------------------------- the icon

void UICtrlIconDragonNest::OnInit() {
  const engine::Vec2 at = uiview->Pop->GetNode().Get<engine::RectTransform>()->GetAnchoredPosition();
  if (m_data.IsLeft()) engine::RectTransform::Of(uiview->Pop->GetNode())->SetAnchoredPosition({-at.x, at.y});
  ShowBoss(1);
  PointAtIcon(IconView().GetNode(),
              {.event = &Nest(),
               .type = ui::EnGuideType::enDragonNestIcon,
               .popId = GUIDE_DRAGON_NEST_ICON,
               .isDue = [] { return Nest().IsNeedGuide(DragonNestMgr::GUIDE_STEP_ICON); },
               .onEnd = [] { Nest().SetFinishedGuideStep(DragonNestMgr::GUIDE_STEP_ICON); }});
}

// Once a second.
void UICtrlIconDragonNest::Refresh() {
  constexpr int kTurn = 6;
  if (++m_seconds % kTurn == 0) ShowBoss(m_slotID % DragonNestData::MAX_SLOT_COUNT + 1);
}

void UICtrlIconDragonNest::ShowBoss(int slotID) {
  m_slotID = slotID;
  ShowPop();
}

void UICtrlIconDragonNest::ShowPop() {
  const DragonSlotInfo* slot = NestData().GetSlotInfo(m_slotID);
  const bool hasGift = slot && !slot->GetCanClaimStages().empty();
  const bool mayInvite = !slot && Nest().IsRunning();
  const bool isInvited = !M3DragonMgr::Instance().GetInviteList().empty();
  const bool hasNews = slot ? !slot->IsCompleteBoss() && slot->LastFriendScore != slot->GetInviteScore()
                            : mayInvite && (NestData().SlotInfos.IsEmpty() || isInvited);
  uiview->PopHeadRoot.SetActive(slot);
  uiview->InviteObj.SetActive(mayInvite);
  uiview->RewardUpObj.SetActive(hasGift);
  uiview->NewsObj.SetActive(!hasGift && hasNews);
  if (slot) social::ShowPlayerHead(m_head, uiview->PopHeadRoot.Get(), slot->GetPlayerData());
  uiview->Pop.SetActive(mayInvite || hasGift || hasNews);
  uiview->Pop->Play("ui_anim_UICtrlIconDragonNest_show");
}

void UICtrlIconDragonNest::OnClickBtn() {
  M3DragonMgr::Instance().GetAllGroupsRequest();
  UICtrlDragonNestAnimation::OpenIslandOrStory("icon");
}

// ---------------------------------------------------------------- the invitation

void UICtrlDragonNestStart::RegisterEvent() {
  AddUIClickEvent(uiview->Info_Button, [] { UICtrlDragonNestInstruction::OpenUI(); });
  AddUIClickEvent(uiview->Start_Button,
                  [this] { LeaveFor([] { UICtrlDragonNestAnimation::OpenIslandOrStory("popup"); }); });
}

void UICtrlDragonNestStart::OnShow() { ShowClock(Nest().RemainTime()); }

// ---------------------------------------------------------------- the story

void UICtrlDragonNestAnimation::OpenIslandOrStory(const char* pageFrom) {
  if (!Nest().IsOpen()) return;  // it has ended while he read
  if (NestData().NewUserInfo->IsEnterMainPanel) {
    Nest().OpenPageOnTap(pageFrom);
  } else {
    AutoPopUIManager::Instance().OpenUI<UICtrlDragonNestAnimation>(UNDEFINED);
  }
}

void UICtrlDragonNestAnimation::OnShow() {
  constexpr float kShortest = 1.5f;
  m_isTold = false;
  uiview->Story->Play("nest_story");
  RegisterTimer(kShortest, [this] { m_isTold = true; });
}

void UICtrlDragonNestAnimation::OnClickClose() {
  Answer([] { Nest().OpenPageOnTap("popup"); });
}

}  // namespace events
