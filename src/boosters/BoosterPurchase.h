#pragma once
// Boosters for coins, a pack at a time.
#include <string_view>

#include "boosters/BoostProductTable.h"

namespace boosters {

// False when the player has too few coins: then the shop opens, or says so where there is none.
bool BuyBooster(const BoostProductTableData& product);

// "Booster_Purchase_Show", "..._Click", "..._Success", "..._Close"
void ReportPurchase(std::string_view event, const BoostProductTableData& product);

}  // namespace boosters
