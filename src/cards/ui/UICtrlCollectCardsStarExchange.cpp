/*
 * Shows the boxes with their prices and sells them for stars. Whether this is the last showing of
 * an album is told by the parting words alone: then boxes that are too dear are hidden, and
 * closing asks first while the stars can still buy something. A purchase takes the stars, gets the
 * reward and answers with the window that shows it. At the last showing the page is also shown
 * again as long as another box can be bought.
 */
#include "cards/ui/UICtrlCollectCardsStarExchange.h"

#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace cards {

void UIItemStarExchangeBox::OnCreated() {
  constexpr int kTooFewText = 22275;
  UIItemBase::OnCreated();
  AddUIClickEvent(GreenBtn, [this] { OnExchange(); });
  AddUIClickEvent(GrayBtn, [] { ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTooFewText)); });
}

void UIItemStarExchangeBox::InitShow(const CollectCardStarBoxTableData& row) {
  Box->Set({.bundleId = row.RewardID, .look = rewards::PrizeBox::LookOfStage(row.ID)});
  // A price equal to the stars is enough. Both buttons carry the price, but the gray one only
  // tells that the stars are too few.
  const bool isEnough = CollectCardsData::Instance().curStarNum >= row.NeedStarNum;
  GreenBtn.SetActive(isEnough);
  GrayBtn.SetActive(!isEnough);
  for (const auto* text : {&GreenStarNumTxt, &GrayStarNumTxt})
    (*text)->SetString(core::Utility::Number2Thousand(row.NeedStarNum));
}

void UICtrlCollectCardsStarExchange::OnShow() {
  CollectCardsData& data = CollectCardsData::Instance();
  data.UpdateRedPoint(false);
  data.UpdateStarBoxInfo();
  uiview->CurStarNumTxt->SetString(core::Utility::Number2Thousand(data.curStarNum));
  const auto& rows = config::GameTable::CollectCardStarBoxTableAsset.Rows();
  for (size_t i = 0; i < uiview->StarExchangeBoxList.size() && i < rows.size(); ++i) {
    // With 300 stars a box for 500 disappears at the last showing; at other times it stays, with
    // its gray button.
    uiview->StarExchangeBoxList[i]->GetNode().SetActive(!IsLast() || rows[i].NeedStarNum <= data.curStarNum);
    uiview->StarExchangeBoxList[i]->InitShow(rows[i]);
    // The handler keeps its own copy of the row, as it runs long after this loop.
    uiview->StarExchangeBoxList[i]->OnExchange = [this, row = rows[i]] { Exchange(row); };
  }
  const bool isOver = IsLast() && !data.CanExchange();
  uiview->Purse.SetActive(!isOver);
  uiview->Album.SetActive(isOver);
  constexpr int kBoxesText = 930351, kAlbumClosesText = 960710;
  uiview->Title->SetString(isOver ? kAlbumClosesText : kBoxesText);
  if (IsLast()) uiview->Says->SetString(m_data.lastWords);
}

// The stars go with the album.
void UICtrlCollectCardsStarExchange::OnClickClose() {
  constexpr int kLeaveText = 960730;
  if (!IsLast() || !CollectCardsData::Instance().CanExchange()) return Destroy();
  ui::UICtrlCommonQuit::OpenUI(
      {.DescStrId = kLeaveText,
       .CostImgStr = "ui_common_star",
       .RemainNum = core::Utility::Number2Thousand(CollectCardsData::Instance().curStarNum),
       .YesAction = [page = engine::Ref(this)] {
         // The page may have gone before the question is answered.
         if (page) page->Destroy();
       }});
}

// Paid first, then given, in one step.
void UICtrlCollectCardsStarExchange::Exchange(const CollectCardStarBoxTableData& row) {
  // If the stars can't be taken, nothing is given or reported.
  if (!CollectCardsData::Instance().UpdateStarNum(row.NeedStarNum)) return;
  CollectCardsData::Instance().UpdateStarBoxInfo();  // he sees what is left
  CollectCardsMgr::Instance().Es_CollectionStarChestClaim(row.NeedStarNum);
  rewards::RewardList given =
      rewards::RewardManager::Instance().SendReward(row.RewardID, CollectCardsMgr::kFromWay, {.delay = true});
  const std::string box = rewards::PrizeBox::PicturesOf(rewards::PrizeBox::LookOfStage(row.ID));
  // The locals are held by reference, so this must run before Exchange returns.
  Answer([&] {
    if (IsLast() && CollectCardsData::Instance().CanExchange())
      Show();  // while there is something left to buy
    rewards::UICtrlCommonGiftBoxReward::OpenUI({.RewardDataList = std::move(given), .BoxLook = box});
  });
  // Told last, when the stars are paid and the reward is given, so that listeners read the new
  // numbers.
  core::EventDispatcher::Notify(event::CollectCardsDataChanged);
}

}  // namespace cards
