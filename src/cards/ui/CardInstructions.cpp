/*
 * Shows how many cards each pack holds and runs the album's guide. Tick() fills the bar of the
 * current page and asks for the next page when it is full; OnPage() then starts the new page's bar
 * from nothing. Once m_canClose is set, the timer rests and the continue button takes the place of
 * the bars, until OnShow() resets it.
 */
#include "cards/ui/CardInstructions.h"

#include "cards/CollectCardsMgr.h"
#include "engine/loop/Time.h"
#include "home/profile/UIItemCommonHead.h"

namespace cards {

void UIItemPackSizes::ShowSizes(bool areBigger) {
  NormalTimeRoot.SetActive(!areBigger);
  XLTimeRoot.SetActive(areBigger);
  // Packs count from 1 and the texts from 0, so CardCounts[0] shows pack 1.
  for (size_t i = 0; i < CardCounts.size(); ++i)
    CardCounts[i]->SetString(std::to_string(CollectCardsMgr::GetCardNumInPack(int(i) + 1, areBigger)));
}

void UICtrlCollectCardsPackInstruction::OnShow() {
  uiview->PackSizes->ShowSizes(!m_data.isOfSeason && CollectCardsMgr::Instance().IsXLWeek());
}

// ---------------------------------------------------------------- the album

void UICtrlCollectCardsInstruction::RegisterEvent() {
  uiview->Pages->OnPageChanged = [this](int page) { OnPage(page); };
  uiview->Pages->OnPageClick = [this](engine::PointerEvent&) { OnTap(); };
  AddUIClickEvent(uiview->ProgressGroupRoot, [this] { OnTap(); });
}

void UICtrlCollectCardsInstruction::OnShow() {
  CollectCardsMgr& album = CollectCardsMgr::Instance();
  m_canClose = false;
  uiview->TitleTxt->SetString(album.GetContentDictionaryID(CollectCardsContentType::PopTitle));
  uiview->PackSizes->ShowSizes(album.IsXLWeek());
  ShowPrize();
  // The bars set the number of pages: with three of them LastPage() is 2, and Init() gets 3.
  uiview->Pages->Init(LastPage() + 1);
  uiview->Pages->pageTo(0);
}

void UICtrlCollectCardsInstruction::ShowPrize() {
  constexpr int kWearItText = 22278, kGiftText = 23836;
  CollectCardsMgr& album = CollectCardsMgr::Instance();
  const int badge = album.GetCurBadgeRewardID();
  uiview->Box->Set(
      {.rewards = album.GetSkinRewardData(true), .look = album.IsAtGrandStage() ? "gold" : "gift_red"});
  uiview->DescText->SetString(badge > 0 ? kWearItText : kGiftText);
  uiview->SelfInfo.SetActive(badge > 0);
  if (badge < 1) return;
  // The head is opened once and kept for later calls. If it can't be had, the rest of the window
  // stands without it.
  if (!m_head) m_head = home::UIItemCommonHead::OpenUI(uiview->SelfInfo.Get());
  if (!m_head) return;
  m_head->SetUseSelf();
  m_head->SetAvatarBadgeIcon(badge);
}

// ---------------------------------------------------------------- its pages

void UICtrlCollectCardsInstruction::OnPage(int page) {
  // Turning back from the last page counts as having read it. m_page must still be the page before
  // the change here, so it is assigned afterwards.
  m_canClose |= m_page == LastPage() && page != m_page;
  m_page = page;
  m_read = 0;
  ShowBars();
}

void UICtrlCollectCardsInstruction::Tick() {
  constexpr float kToRead = 5;  // seconds
  // Time doesn't count while a page is still moving.
  if (m_canClose || uiview->Pages->IsMoving()) return;
  // A step of 0.5 seconds adds 0.1, so 5 seconds make a full page.
  m_read += engine::Time::StepLength() / kToRead;
  if (m_read >= 1 && m_page < LastPage()) return uiview->Pages->NextPage(m_page);
  m_canClose = m_read >= 1;
  ShowBars();
}

void UICtrlCollectCardsInstruction::ShowBars() {
  uiview->ProgressGroupRoot.SetActive(!m_canClose);
  uiview->ContinueBtnGroupRoot.SetActive(m_canClose);
  // Pages before this one are full, later ones empty: on page 1 with m_read at 0.4, three bars
  // show 1, 0.4 and 0.
  for (int i = 0; i <= LastPage(); ++i)
    uiview->Bars[size_t(i)]->SetValue(i < m_page ? 1 : i > m_page ? 0 : m_read, false);
}

// Wherever it was, for "Tap to continue" stands there; a drag leads back.
void UICtrlCollectCardsInstruction::OnTap() {
  if (m_page < LastPage()) return uiview->Pages->NextPage(m_page);
  m_canClose = true;
  ShowBars();
}

bool UICtrlCollectCardsInstruction::AndroidBackPressed() {
  // Until then, or while the window is still opening, the key closes nothing, yet the answer is
  // true all the same.
  if (m_canClose && !IsOpening()) OnClickClose();
  return true;
}

}  // namespace cards
