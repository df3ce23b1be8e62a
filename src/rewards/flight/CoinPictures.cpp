/*
 * Floats a number of coins over the windows and names the sprite for a heap of them. ShowCoinAdd
 * borrows its text from the pool and hands it back in the same call, with the seconds it is to
 * stay, while CoinHeapSprite only builds a string.
 */
#include "rewards/flight/CoinPictures.h"

#include <algorithm>

#include "assets/ResourcePool.h"
#include "core/utils/Texts.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace rewards {

void ShowCoinAdd(int coinNumber, engine::Vec3 worldPosition, float seconds) {
  constexpr char kTemplate[] = "CoinAddText";
  if (coinNumber <= 0) return;
  auto& pool = assets::ResourceUIPool::Instance();
  engine::Node* text = pool.Pop(kTemplate, RewardMoveManager::MoveCanvas());
  if (!text) return;
  text->SetPosition(worldPosition);
  text->SetActive(true);
  if (auto* label = text->GetInChildren<ui::SimpleTextMeshPro>()) {
    label->SetString("+" + core::Utility::Number2Thousand(coinNumber));
  }
  pool.Push(kTemplate, text, seconds);
}

std::string CoinHeapSprite(int coinCount, const std::vector<int>& thresholds) {
  constexpr size_t kHeaps = 4;
  const auto end = thresholds.begin() + ptrdiff_t(std::min(thresholds.size(), kHeaps));
  const auto at = std::find_if(thresholds.begin(), end, [&](int threshold) { return coinCount < threshold; });
  // With thresholds {10, 50}, 20 coins give heap 1 and a name ending in 2, while 50 reach the end
  // and give 4; no thresholds give 1.
  const size_t heap = thresholds.empty() ? 0 : at == end ? kHeaps - 1 : size_t(at - thresholds.begin());
  return "ui_common_redlabel_coinheap_" + std::to_string(heap + 1);
}

}  // namespace rewards
