/*
 * Counts the coins of a won level. Start clears the count and reads the prices, OnWin fixes the
 * base and the least that specials and moves bring, then Add counts single payments and OnSkip
 * pays the remainder in one sum. OnWin has to come before these, as it sets their sum to zero.
 */
#include "level/WinCoins.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/ConvertorTool.h"
#include "config/posters/PosterBase.h"
#include "engine/base/Guard.h"
#include "level/onehit/OneHitWinData.h"
#include "level/onehit/OneHitWinManager.h"

namespace level {

using namespace board;

class Poster_LevelCoin : public config::PosterOf<Poster_LevelCoin> {
 public:
  Poster_LevelCoin() : PosterOf("poster-97mt67r23") {}
};

// What can't be read pays as ever.
CoinConfig CoinConfig::Get() {
  const auto& poster = Poster_LevelCoin::Instance();
  CoinConfig config;
  config.ConvertMask = poster.GetIntValue("convert_booster", config.ConvertMask);
  for (const auto& [key, coins] :
       {std::pair("level_coin", &config.Base), std::pair("booster_coin", &config.Booster)}) {
    const std::string text = poster.GetStringValue(key, "");
    if (text.empty()) continue;
    // The list is assigned after its text has been parsed, so one that fails leaves the standard
    // prices.
    engine::Guarded(key, [&] { *coins = config::ConvertorTool::StringToList_Int(text, ','); });
  }
  return config;
}

void WinCoins::Start() {
  *this = {};
  ReadConfig();
}

void WinCoins::ReadConfig() {
  m_config = CoinConfig::Get();
  m_convertBoosters.clear();
  // The bits add up: 3 gives square and line, 5 square and area bomb, 0 an empty list.
  if (m_config.ConvertMask & 1) m_convertBoosters.push_back(BlockerID::squareid);
  if (m_config.ConvertMask & 2) m_convertBoosters.push_back(BlockerID::horizontal);
  if (m_config.ConvertMask & 4) m_convertBoosters.push_back(BlockerID::package);
}

int WinCoins::BaseOf(config::LevelDifficulty difficulty) const {
  if (int(difficulty) == 0 && OneHitWinManager::Instance().IsOneHitWinLevel())
    return Poster_OneHitWin::Instance().GetCoins();
  const size_t at = size_t(difficulty);
  // With 10, 100, 150, difficulty 1 pays 100, while 3 lies beyond the list and pays the first, 10.
  return at < m_config.Base.size() ? m_config.Base[at] : m_config.Base.empty() ? 0 : m_config.Base.front();
}

void WinCoins::OnWin(const LevelContext& level) {
  // Set before Remaining is asked, as OfBlock gives 0 without it; OnSkip clears it last for the
  // same reason.
  m_isConverting = true;
  m_converted = 0;
  m_base = BaseOf(level.Difficulty());
  m_least = Remaining(level);
}

void WinCoins::OnSkip(const LevelContext& level) {
  m_converted += Remaining(level);
  m_isConverting = false;
}

int WinCoins::OfBlock(int blockId) const {
  if (!m_isConverting || m_config.Booster.size() != 4) return 0;
  if (IsSameColor(blockId)) return m_config.Booster[0];
  if (IsAreaBlocker(blockId)) return m_config.Booster[1];
  if (IsLineBlocker(blockId)) return m_config.Booster[2];
  return IsSquareBlocker(blockId) ? m_config.Booster[3] : 0;
}

// For the moves that are left and the specials on the board.
int WinCoins::Remaining(const LevelContext& level) const {
  // At the standard prices 7 moves, a lollipop and an area bomb make 7 * 1 + 5 + 2 = 14.
  int coins = level.CurrentLevelLimit() * OfBlock(BlockerID::horizontal);
  for (const auto& tiled : level.Map().TiledArray()) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (piece && piece->IsNoColor() && !piece->IsDestroy()) coins += OfBlock(piece->Id());
  }
  return coins;
}

// Base 10 and least 14 give 24 if only 9 were counted, and 30 if 20 were.
int WinCoins::Total() const { return m_base + std::max(m_converted, m_least); }

}  // namespace level
