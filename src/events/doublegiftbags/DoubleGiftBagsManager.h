#pragma once
// Two bags side by side, all week, the one larger than the other; at weekends they dress up, and most of all during
// festivals. Each is sold once a run, and with both the offer is over. Their price follows what the player pays, and
// sinks while he doesn't.
#include "activities/UICtrlActivityIcon.h"
#include "shop/offers/OfferPage.h"
#include "ui/widgets/HotfixController.h"

namespace events {

struct DoubleGiftBagsTableData {
  int ID = 0;                         // without gaps, from the cheapest on
  int Rank = 0;                       // 101: for reports 1-1
  float ComparePriceCoefficient = 1;  // of the larger bag's price: who has paid so much gets the next rank
  int Normal_ShopID = 0, Plus_ShopID = 0;
  FIELDS(ID, Rank, ComparePriceCoefficient, Normal_ShopID, Plus_ShopID)
};
using DoubleGiftBagsTable = config::Table<DoubleGiftBagsTableData, &DoubleGiftBagsTableData::ID>;

// Its values are the player's: User::DoubleGiftBagsRank and others.
class DoubleGiftBagsManager : public shop::OfferOf<DoubleGiftBagsManager> {
 public:
  DoubleGiftBagsManager();
  std::string GetEventTimeIds() const override;
  std::vector<int> ShopIds() const override;
  bool IsSoldOut(int shopId) const;  // in this run
  std::string Run() const override;
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override {
    return {"Cycle_Pack_Show", "Cycle_Pack_Close", "cycle_pack_page_from", "Cycle_Pack_Icon_Click"};
  }
  bool IsWeekend() const;  // from Friday to Monday morning
  int GetTitleId() const;
  static constexpr std::string_view DEFAULT_SKIN = "default";
  std::string FestivalSkin() const;  // empty: there is none, or it isn't the weekend

 private:
  const DoubleGiftBagsTableData* Row() const;
  bool HasUnsold() const;
  void ReportShown(const std::string& from) const override;
  void ReportWithLook(const char* name, std::pair<std::string, std::string> parameter) const;
  void OnOpen() override;
  void OnNewDay();
  bool IsPageDue() override;
  bool IsPageWanted() override { return IsOpen() && IsPageDue(); }  // another phone may have shown it
  void OnPageShown() override;
  static int RecommendLevel();
  int LoopNum() const;
};

struct UIViewDoubleGiftBags : shop::UIViewOfferPage {
  TEXTS(Title_txt);
  IMAGES(MainBg_img);
  NODES(Weekend);
  PARTS(ui::HotfixController, Festival);
};
class UICtrlDoubleGiftBags
    : public shop::OfferPageOf<UICtrlDoubleGiftBags, DoubleGiftBagsManager, UIViewDoubleGiftBags> {
  void RegisterEvent() override;
  void OnShow() override;
  std::string OpenedBy() const override;
  void RefreshUITheme();
};

struct UIViewWaresDoubleGiftBags : shop::UIViewWares {
  PARTS(ui::HotfixController, Festival);
};
class UICtrlWaresDoubleGiftBags
    : public ui::UICtrlBase<UICtrlWaresDoubleGiftBags, UIViewWaresDoubleGiftBags, shop::UICtrlWaresBase> {
  void RegisterEvent() override;
  void OnShow() override;
  void RefreshUITheme();
};

class UICtrlIconDoubleGiftBags : public shop::OfferIconOf<UICtrlIconDoubleGiftBags, DoubleGiftBagsManager> {
  void Refresh() override;
  std::string m_skin;
};

}  // namespace events

namespace config::GameTable {
inline events::DoubleGiftBagsTable DoubleGiftBagsTableAsset;
}
