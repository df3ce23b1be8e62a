#include "cards/ui/CardWindows.h"

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "player/User.h"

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

void UICtrlCollectCardsCardTips::OnShow() {
  constexpr int kHeldText = 22265, kMissingText = 22264;
  uiview->Card->InitData(m_data);
  uiview->DescTxt->SetString(CollectCardsData::Instance().HaveCard(m_data) ? kHeldText : kMissingText);
}

void UICtrlXLCardPop::OnShow() { uiview->Clock->InitTime(CollectCardsMgr::Instance().GetXLRemainTime()); }

}  // namespace cards
