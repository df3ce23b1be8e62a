#pragma once
// The board of the running level: a grid of cells built from the level's data, and the questions and changes
// that concern the whole of it. Owned by the level and used again for the next one; it owns its cells.
//
// A cell's guid is column + row * MAX_COL. The board's own space has cell (0, 0) at its origin, columns to
// the right and rows downwards; Position() says where that lies in the world.
//
// One file for each topic: _Create (a level begins), _Moves (possible moves), _Shuffle, _Arrange (a move made
// by construction), _Targets (what is collected), _Destroy, _Queries, _Remind.
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/cells/EntryTiled.h"
#include "board/cells/Tiled.h"
#include "board/falling/DropSpawner.h"
#include "config/level/LevelTiledData.h"
#include "engine/base/Guard.h"
#include "engine/base/Handler.h"

namespace config {
struct LevelScriptableData;
struct TargetData;
}  // namespace config

namespace board {

class HintLineEffectDrawer;
class MatchTipsManager;
class TiledMapMono;
struct BoardHandover;
struct BoardRecord;
struct RecordTiledData;

class TiledMap {
 public:
  static constexpr int MAX_COL = 9, DEFAULT_MAX_ROW = 11, ENTRY_GUID_OFFSET = 1000;

  TiledMap();
  ~TiledMap();
  TiledMap(const TiledMap&) = delete;
  TiledMap& operator=(const TiledMap&) = delete;

  // --- life ---
  // Builds the board of Level().CurrentLevelScriptableData. Throws std::invalid_argument when it can't be
  // played. With a record it stands as it was then.
  void Create(const BoardRecord* saved = nullptr);
  void CreateFrom(BoardHandover& before);  // a level's next board: part of it comes from the last one
  void OnQuit();                           // gives all content back; the cells stay
  bool IsDestroyed() const { return m_isDestroyed; }

  // --- cells ---
  int MaxRow() const { return m_maxRow; }
  int TiledCount() const { return m_maxRow * MAX_COL; }
  Tiled* GetTiled(int row, int col) const {
    return row < 0 || col < 0 || row >= m_maxRow || col >= MAX_COL
               ? nullptr
               : m_tiledArray[size_t(col + row * MAX_COL)].get();
  }
  Tiled* GetTiledByGUID(int guid) const {
    return guid < 0 || guid >= int(m_tiledArray.size()) ? nullptr : m_tiledArray[size_t(guid)].get();
  }
  const std::vector<std::unique_ptr<Tiled>>& TiledArray() const { return m_tiledArray; }
  int BoardTopRow() const { return m_topRow; }
  int BoardBottomRow() const { return m_bottomRow; }
  int BoardLeftCol() const { return m_leftCol; }
  int BoardRightCol() const { return m_rightCol; }
  float BoardWorldHeight() const { return float(m_bottomRow - m_topRow + 1) * Tiled::HEIGHT; }
  float BoardWorldWidth() const { return float(m_rightCol - m_leftCol + 1) * Tiled::WIDTH; }
  engine::Vec3 Position() const { return m_position; }
  // Every piece and obstacle, cell by cell; one over several cells once, and not its parts.
  std::vector<Blocker*> AllBlockers() const;
  // Calls a hook of each: TellBlockers(&Blocker::OnBoardSettled). Those that go meanwhile hear nothing more.
  template <class... Takes, class... Values>
  void TellBlockers(void (Blocker::*hook)(Takes...), Values... values) {
    const std::vector<Blocker*> all = AllBlockers();
    for (const BlockerRef& each : BlockerRefs(all.begin(), all.end())) {
      if (Blocker* blocker = each.Get()) engine::Guarded("an obstacle", [&] { (blocker->*hook)(values...); });
    }
  }
  void SetAdaptedYOffset(float y);
  bool IsMoveDirection() const;  // some cells fall another way than down
  bool HasConveyor() const;
  DropSpawner& Spawner() { return m_spawner; }
  TiledMapMono* Mono() const { return m_mono; }  // null while the board isn't shown
  void SetMono(TiledMapMono* mono) { m_mono = mono; }
  void PlayShake(bool isBig);
  void ShowStepStar(const Tiled& tiled);  // a move that is left flies there

  // Whoever flies a square piece at a blocker hears what becomes of it.
  engine::HandlerList<const Blocker*, SquareBlockStateChangeType>& SquareTargetChanged() {
    return m_squareTargetChanged;
  }

  // Pieces that come in next in a column, before any that are drawn by lot.
  void EnqueuePreSpawn(int col, const config::LevelBlockData& piece);
  std::optional<config::LevelBlockData> TryDequeuePreSpawn(int col);
  const std::vector<std::vector<config::LevelBlockData>>& PreSpawnQueues() const { return m_preSpawnQueues; }

  // --- exits ---
  void AddRecycleTiled(int id, int guid);
  bool CheckRecycleBlocker(const Tiled& tiled) const;

  // --- possible moves ---
  // 2: a piece of this colour at the cell stands in a line; 4: in a square; 0: in neither.
  int GetMatchNumAround(int row, int col, int color, bool isLevelFirstGenerate = false,
                        bool isNeedRecordResult = false);
  bool IfHasPossibleSwitches();
  bool IfHasThreeMatches(bool isNeedRecordMatchResult = false);
  // Without a move left it starts a shuffle and answers true. Otherwise hints may come again.
  bool FindPossibleSwitchesOtherwiseRegen(bool startsTips = true);
  MatchTipsManager& Tips() { return *m_tips; }

  // --- shuffle ---
  bool Regen(bool isBoost);
  bool CheckIsValidShuffleTiled(const Tiled& tiled) const;

  // --- what is where; each answers one reused list: copy what you keep ---
  const std::vector<Tiled*>& GetAllBlockByType(BlockType type, const std::vector<Tiled*>& expelTileds = {});
  const std::vector<Tiled*>& GetAllNoMatchBlockerTileds(const std::vector<Tiled*>& expelTileds = {});
  static bool CheckTiledCanMoveByType(const Tiled* tiled, BlockType type);
  bool CheckIsSameColor(const Tiled* tiled, int color) const;  // 0: any
  bool CheckCanMoveBlockerColor(const Tiled* tiled, int color, bool needDeDuplication) const;
  std::vector<Blocker*> GetBlocksByBaseID(int color, bool needDeDuplication) const;
  std::vector<Tiled*> GetTiledsByBaseID(int color, bool needDeDuplicate) const;
  bool IsHaveSameColorCanDestroyBlocker() const;
  int GetMostBaseID(const std::vector<int>& without) const;  // -1: no colour at all
  // The free pieces of the most frequent colour but purple; the level's generator decides a tie.
  int GetMostSameColorId(const std::vector<int>& forbidden, std::vector<Blocker*>& pieces);
  Tiled* GetCurrentColLastValidTiled(int col) const;
  // How well its free pieces hang together: the mean over its cells, to two decimals.
  float TiledMapAverageConnectivity() const;
  // The first special piece that could go off, but those with these guids.
  Tiled* GetCanMatchSpecialBlocker(const std::vector<int>& withoutPieces = {}) const;

  // --- destruction ---
  void DestroyBlocker(Blocker* blocker, bool destroyMiddle);
  void DestroyBlockers(const std::vector<Blocker*>& blockers, EffectType type);  // as this effect does it
  void DelayDestroyBlockers(const std::vector<Blocker*>& blockers, bool destroyMiddle);
  // And takes those out of the list that it dealt with.
  void DestroyTopAndMiddleBlockers(std::vector<Blocker*>& blockers);
  // A board of ducks is done and the next one comes: all other obstacles go before. Some need several rounds,
  // or pieces that aren't there; false when there was nothing left to hit.
  bool TryApplyFullBoardDamage();
  bool HasPreScrollCleanupTargets() const;
  void ResetDestroyedTiledList() { m_destroyedTiledList.clear(); }  // cells already hit by this effect
  void AddDestroyedTiled(const Tiled& tiled);
  bool FindDestroyedTiled(const Tiled& tiled) const;

  // --- targets ---
  config::TargetData* GetFistTargetDataById(int id) const;
  bool CheekLevelHaveTarget(int id) const { return GetFistTargetDataById(id) != nullptr; }
  bool IsCollectTarget(int id) const;                     // a plain piece or jelly that is still needed
  bool CheckCollect(Blocker& blocker, engine::Vec3 pos);  // one has been destroyed; whether it counted
  void ChangeTargetCount(int id, int count);              // more, or fewer, are to be collected
  // Only of special pieces that go off once the level is won: their sum begins anew with the win. What an obstacle pays
  // while it is played is LevelContext::CollectCoin.
  void CollectConvertCoins(Blocker& blocker, int count, engine::Vec3 startPos);
  bool IsAllCollected() const;
  bool IsTargetNeeded(int id) const;    // some are still to be collected
  float GetGameCompletionrate() const;  // of all targets, 0 to 1
  // Those still needed that it holds, the last first.
  std::vector<int> GetAllContainTarget(const Tiled& tiled) const;
  // Cells at which square pieces fly before any other, as the level says.
  std::vector<int> SquareTargetTiledLst;
  std::string GetTargetDataStr() const;
  // Obstacles that eat pieces are asked in the order of their ranks.
  void AddCollector(Blocker& collector, int rank);
  // "InitTargets"
  void OnGetTargetPos(const std::vector<config::TargetData>& panel, engine::Vec3 coinCounter);

  // --- upkeep ---
  // Few targets are left and the player hesitates: the board points at them, once.
  struct RemindRule {
    bool isOn = true;
    int maxRemaining = 5;
    float idle = 3;  // seconds
  };
  RemindRule TargetsRemind;  // from the remote configuration, where there is one
  // It points at them, or is about to.
  bool IsRemindingTargets() const { return m_noOperateCountDown >= 0 || m_remindEffectTime >= 0; }
  void Tick(float seconds);   // every fixed step while the player may move
  void OnOperationElement();  // a move begins
  void OneStepHasStabled();
  void OnGameLimitChanged();
  void PlayMoveDirectionTipsAnimation();

  // --- the game doesn't call these yet ---
  Tiled* GetCurrentRowFirstValidTiled(int row) const;
  EntryTiled* FindEntry(const Tiled* start, const Tiled* current) const;  // what feeds a column
  static Direction GetComposeDir(int fromGuid, int toGuid);

 private:
  struct Plan;  // of a move made by construction
  struct PlanSearch;
  // _Create
  void Build(const BoardRecord* saved, BoardHandover* before);
  void TakeStocks(const BoardRecord* saved);
  void ResizeGrid(int rows);
  void InitBounds();
  void PlaceBoard();
  void RefreshCells(const std::vector<RecordTiledData>* saved);
  void SetupTeleports();
  void GenerateCanMoveBlockers();
  void LinkGravity(Tiled& tiled);
  void BreakGravityLoops(int Tiled::*link);
  void CreateMapSetValidMatch();
  bool GetIsCanMove3X2Square(int row, int col) const;
  // _Shuffle and _Arrange
  bool HasMoveAfterSwap(Tiled& tiled, Direction way);
  void OnStartRegen();
  void ShuffleOnce();
  void BreakReadyRuns();
  bool TryShuffles(bool isBoost);
  void StartShuffleFlights(bool isNeedCheckMatch);
  void OnShuffleEnd(bool isNeedCheckMatch);
  void OnShuffleFailedGetLimitMax(bool isBoost);
  int PositionOf(const Tiled* tiled) const;  // in the switchable list, -1 when it isn't there
  bool ArrangeShuffleTileds(bool isFromCreate);
  bool FindLinePlan(bool column, Plan& plan) const;
  bool SelectPossibleColorTiled(Plan& plan) const;
  bool CheckAndResetDefaultMatchTiled(const std::vector<int>& arranged, bool isFromCreate);
  bool SwapOutOfRun(int position, const std::vector<int>& arranged, bool isFromCreate);
  void TryAddToDefaultMatchList(std::initializer_list<const Tiled*> run);
  // _Targets and _Remind
  void FeedCollectors(Blocker& blocker);
  void CollectLevelTarget(int id, Blocker& blocker, config::TargetData& target, engine::Vec3 pos);
  void PlayCollectFly(int id, Blocker& blocker, int count, engine::Vec3 startPos);
  void CheckTargetsRemind(float seconds);
  void ResetTargetRemind();
  bool IsTargetsRemind();
  void ShowTargetsRemind();

  std::vector<std::unique_ptr<Tiled>> m_tiledArray;
  std::vector<config::LevelTiledData> m_savedCells;  // of a board that stands as it was
  std::vector<std::vector<config::LevelBlockData>> m_preSpawnQueues;
  // By the guid of the cell that they feed; null for cells that have none.
  std::vector<std::unique_ptr<EntryTiled>> m_enterTiledArray;
  std::vector<EntryTiled*> m_entryTiledList;  // of this level
  int m_maxRow = 0, m_topRow = 0, m_bottomRow = 0, m_leftCol = 0, m_rightCol = 0;
  engine::Vec3 m_position;
  TiledMapMono* m_mono = nullptr;
  bool m_isDestroyed = true;
  engine::HandlerList<const Blocker*, SquareBlockStateChangeType> m_squareTargetChanged;
  std::map<int, std::vector<int>> m_recycleMap;  // block id → cells where it leaves
  DropSpawner m_spawner;
  std::unique_ptr<MatchTipsManager> m_tips;

  std::vector<Tiled*> m_tempBaseBlockTileds, m_tempNoMatchTileds;
  std::vector<int> m_destroyedTiledList;

  std::vector<Tiled*> m_canSwitchTiledList;  // whose pieces take part in a shuffle, by position
  std::vector<int> m_defaultMatchTiledIndexList;
  bool m_isDefaultMatch = false;  // a run was left standing, and plays once the shuffle ends
  Delay m_regenTimer;

  struct Collector {
    BlockerRef blocker;
    int rank;
  };
  std::vector<Collector> m_collectors;
  std::map<int, engine::Vec3> m_collectIDPosMap;  // where each target stands on the panel
  engine::Vec3 m_convertCoinPos;

  bool m_isPlayTargetsRemind = true, m_isFallbackRemind = false;
  float m_noOperateCountDown = -1, m_remindEffectTime = -1;  // seconds so far; below 0: not running
  std::unique_ptr<HintLineEffectDrawer> m_remindHintLine;
};

}  // namespace board
