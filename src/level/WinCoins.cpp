#include "level/WinCoins.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "level/onehit/OneHitWinData.h"
#include "level/onehit/OneHitWinManager.h"

namespace level {

using namespace board;

CoinConfig& WinCoins::Config() {
  static CoinConfig& config = *new CoinConfig;
  return config;
}

void WinCoins::Start() {
  *this = {};
  m_config = Config();
  if (m_config.ConvertMask & 1) m_convertBoosters.push_back(BlockerID::squareid);
  if (m_config.ConvertMask & 2) m_convertBoosters.push_back(BlockerID::horizontal);
  if (m_config.ConvertMask & 4) m_convertBoosters.push_back(BlockerID::package);
}

int WinCoins::BaseOf(config::LevelDifficulty difficulty) const {
  if (int(difficulty) == 0 && OneHitWinManager::Instance().IsOneHitWinLevel())
    return Poster_OneHitWin::Instance().GetCoins();
  const size_t at = size_t(difficulty);
  return at < m_config.Base.size() ? m_config.Base[at] : m_config.Base.empty() ? 0 : m_config.Base.front();
}

void WinCoins::OnWin(const LevelContext& level) {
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
  int coins = level.CurrentLevelLimit() * OfBlock(BlockerID::horizontal);
  for (const auto& tiled : level.Map().TiledArray()) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (piece && piece->IsNoColor() && !piece->IsDestroy()) coins += OfBlock(piece->Id());
  }
  return coins;
}

int WinCoins::Total() const { return m_base + std::max(m_converted, m_least); }

}  // namespace level
