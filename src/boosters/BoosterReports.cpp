/*
 * Answers the level reports' questions about boosters as text. ReportValue() strips the prefix and
 * suffix off a parameter, looks up what remains, and reads the stock, the uses or the free
 * seconds. Uses come from two sources: boosters used in a level are counted by item type, while
 * those chosen before it are judged by the lists that BoostUseManager keeps.
 */
#include "boosters/BoosterReports.h"

#include <algorithm>

#include "boosters/BoostUseManager.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"

namespace boosters {

// One from the stock and one that is free for a while are different products of the same kind.
static bool IsChosen(rewards::ItemType kind, bool hasBegun) {
  const ChosenBoosters chosen = BoostUseManager::RecordChosen();
  const auto isIt = [=](int id) {
    const auto* product = rewards::BackpackManager::GetBoostProduct(id);
    // Once the level has begun, being on the list isn't enough: enough steps must have been used
    // for the booster to cost one.
    return product && product->ItemType == kind && (!hasBegun || BoostUseManager::CheckReturnChoseBoost(id));
  };
  if (hasBegun) return std::ranges::any_of(chosen.PlacedBoostIdList, isIt);
  return std::ranges::any_of(chosen.SelectBoostIdList, isIt) ||
         std::ranges::any_of(chosen.FreeSelectedBoostIdList, isIt);
}

static int UsesOf(int productId) {
  const auto* product = rewards::BackpackManager::GetBoostProduct(productId);
  if (!product) return 0;
  if (product->ActionSpace == ActionSpace::enGameBefore) {
    // The bool becomes 1 or 0, so a booster chosen before the level never counts more than once.
    // Until the first step, having chosen it is enough.
    return IsChosen(product->ItemType, level::LevelManager::Instance().CurUseStep() > 0);
  }
  // A type that wasn't used yet gets a new entry of 0 here.
  return level::LevelManager::Instance().OfLevel<BoosterUses>().counts[int(product->ItemType)];
}

// Seconds for which those before a level are free.
static std::string SecondsFree(std::string_view name) {
  using rewards::ItemType;
  // These names differ from those in ReportValue(): "colorbomb" is the only key that both maps
  // share.
  static const std::map<std::string_view, ItemType> types = {{"colorbomb", ItemType::SameColor},
                                                             {"firecrackerandbomb", ItemType::Area},
                                                             {"rockets", ItemType::DetectiveAndLine}};
  const auto type = types.find(name);
  if (type == types.end()) return {};
  return std::to_string(rewards::BackpackManager::Instance().GetBoosterUnlimitedTime(type->second));
}

std::string ReportValue(std::string_view parameter) {
  using namespace BoostProductId;
  static const std::map<std::string_view, int> products = {{"colorbomb", SameColor},
                                                           {"bomb", FirecrackerAndBomb},
                                                           {"firecrackerandrocket", Rockets},
                                                           {"winnower", Winnower},
                                                           {"crossfirecracker", CrossFirecracker},
                                                           {"tnt", TNT},
                                                           {"hammer_mallet", HammerMallet}};
  constexpr std::string_view kBefore = "booster_", kNumber = "_number", kUse = "_use", kFree = "unlimited_";
  // Has to be asked first: without its prefix this parameter is just "use", which doesn't end in
  // "_use" and would come out empty.
  if (parameter == "booster_use")
    return rewards::BackpackManager::Instance().UsedBooster() ? "True" : "False";
  if (!parameter.starts_with(kBefore)) return {};
  parameter.remove_prefix(kBefore.size());
  const bool isUse = parameter.ends_with(kUse);
  if (!isUse && !parameter.ends_with(kNumber)) return {};
  // "booster_tnt_use" is down to "tnt" here, with isUse remembering which suffix it had.
  parameter.remove_suffix(isUse ? kUse.size() : kNumber.size());
  // Checked before the product lookup, whose keys don't include these.
  // "booster_unlimited_rockets_number" arrives at SecondsFree() as "rockets".
  if (parameter.starts_with(kFree)) return SecondsFree(parameter.substr(kFree.size()));
  const auto product = products.find(parameter);
  if (product == products.end()) return {};
  return std::to_string(isUse ? UsesOf(product->second)
                              : rewards::BackpackManager::Instance().GetBackpackItemCount(product->second));
}

}  // namespace boosters
