/*
 * Keeps the packs that the player has won but not opened. They go in one by one with their origin,
 * may be held under a window's name until that name frees them, and are drawn lowest id first.
 * Drawing and counting pass over held packs, so these must be freed before they can be opened.
 */
#include <algorithm>

#include "cards/CollectCardsData.h"
#include "cards/CollectCardsMgr.h"

namespace cards {

// Those of the season's own rewards never are bigger.
static bool MayBeXL(const std::string& fromWay) {
  return fromWay != "SeasonActivityReward" && fromWay != "SeasonFinishReward" &&
         fromWay != "DoubleReward_SeasonFinishReward";
}

void CollectCardsData::AddPack(int packId, const std::string& fromWay, int count, bool isDoubleCallBack) {
  const auto* row = config::GameTable::CollectCardPackTableAsset.Lookup(packId);
  // An unknown id adds nothing, nor does a double callback for a pack whose ADBuff is 0.
  if (!row || (isDoubleCallBack && row->ADBuff == 0)) return;
  const bool isXL = MayBeXL(fromWay) && CollectCardsMgr::Instance().IsXLWeek();
  const bool isPutOff = CollectCardsMgr::Instance().AwaitsPictures();
  for (int i = 0; i < count; ++i) {
    const auto pack = std::make_shared<PackDataModel>();
    pack->packID = packId;
    pack->isXL = isXL;
    pack->formWay = fromWay;
    if (isPutOff) pack->isPutOff = true;
    packList.Add(pack);
  }
}

void CollectCardsData::HoldPacks(const std::string& fromWay, const std::string& window) {
  for (const auto& pack : packList.List()) {
    // A pack already held keeps its first window, so a later hold can't take it over.
    if (pack->formWay == fromWay && pack->heldFor.empty()) pack->heldFor = window;
  }
}

void CollectCardsData::FreePacks(const std::string& window) {
  for (const auto& pack : packList.List()) {
    if (pack->heldFor == window) pack->heldFor.clear();
  }
}

std::shared_ptr<PackDataModel> CollectCardsData::GetPack() const {
  std::shared_ptr<PackDataModel> smallest;
  for (const auto& pack : packList.List()) {
    // The strict comparison lets the earlier of two equal ids win; null comes back when all packs
    // are held.
    if (pack->heldFor.empty() && (!smallest || pack->packID < smallest->packID)) smallest = pack;
  }
  return smallest;
}

int CollectCardsData::PackCount() const {
  return int(std::ranges::count_if(packList.List(), [](const auto& pack) { return pack->heldFor.empty(); }));
}

bool CollectCardsData::HasPutOffPack() const {
  return std::ranges::any_of(packList.List(), [](const auto& pack) { return pack->isPutOff.Get(); });
}

void CollectCardsData::RemovePack(const PackDataModel& pack) {
  ++usePackNumer;
  packList.Remove(pack);
}

}  // namespace cards
