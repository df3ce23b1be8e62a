#include "cards/ui/CardWindows.h"

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "cards/ui/TeamCards.h"
#include "cards/ui/UICtrlCollectCardsCardBook.h"
#include "player/User.h"
#include "social/teams/M3UnionInfo.h"

namespace cards {

using assets::AssetManager;

void UICtrlCollectCardsStart::OnShow() {
  CollectCardsMgr& manager = CollectCardsMgr::Instance();
  uiview->TitleTxt->SetString(manager.GetContentDictionaryID(CollectCardsContentType::PopTitle));
  uiview->Desc_txt->SetString(manager.GetContentDictionaryID(CollectCardsContentType::PopDesc));
  uiview->Clock->InitTime(manager.RemainTime());
  manager.OnCollectCardsStartShown();
}

void BookComplete::OnShow() {
  const auto* book = config::GameTable::CollectCardBookTableAsset.Lookup(m_data.BoxLevel);
  auto& view = static_cast<UIViewCollectCardsBookComplete&>(Parts());
  if (book) {
    const CollectCardsMgr& manager = CollectCardsMgr::Instance();
    view.BookGround->sprite = AssetManager::LoadSprite(manager.GetCardBgName(*book));
    view.BookImage->sprite = AssetManager::LoadSprite(manager.GetBookIconName(*book));
    view.NameTxt->SetString(manager.GetSkinBookNameID(*book));
  }
  RewardWindow::OnShow();
}

// The new badge is worn at once.
void GiftBoxReward::OnShow() {
  for (const rewards::RewardData& reward : m_data.RewardDataList) {
    if (reward.IsBadge()) player::User::Instance().AddNewAndEquipBadge(reward.GetBoostData()->IconId);
  }
  RewardWindow::OnShow();
}

void UICtrlCollectCardsCardTips::RegisterEvent() {
  AddUIClickEvent(uiview->GiveBtn,
                  [this] { Answer([id = m_data] { UICtrlCollectCardsSendCard::OpenUI(id); }); });
  AddUIClickEvent(uiview->AskBtn, [this] {
    Answer([id = m_data] {
      UICtrlCollectCardsCardBook::CloseUI();
      M3CardMgr::Instance().AskTeam(id);
    });
  });
}

void UICtrlCollectCardsCardTips::OnShow() {
  constexpr int kHeldText = 22265, kMissingText = 22264;
  uiview->Card->InitData(m_data);
  uiview->DescTxt->SetString(CollectCardsData::Instance().HaveCard(m_data) ? kHeldText : kMissingText);
  const bool isInTeam = social::M3UnionInfo::Instance().HasUnion();
  uiview->GiveBtn.SetActive(isInTeam && M3CardMgr::Instance().CanGive(m_data));
  uiview->AskBtn.SetActive(isInTeam && CollectCardsMgr::Instance().IsRequestableCard(m_data));
}

void UICtrlXLCardPop::OnShow() { uiview->Clock->InitTime(CollectCardsMgr::Instance().GetXLRemainTime()); }

}  // namespace cards
