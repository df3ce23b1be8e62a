#pragma once
// One cell of the board. It holds at most one piece that can move (CanMoveBlocker) and, in BlockerList,
// whatever lies on, under or over it, at most one of each layer as a rule. Owned by the TiledMap and used
// again for every level.
//
// Each cell falls one way (FallingDir). "Local" neighbours are those seen when that way points down. The
// gravity chain links it to the cell whose piece falls in (GetPrevTiled) and the one its own piece falls into
// (GetNextTiled).
//
//           LeftUp     Up    RightUp
//           Left      cell   Right             what a hit reaches first: TopTop > Top > piece > Middle > Bottom
//           LeftDown  Down   RightDown
#include <array>
#include <string_view>
#include <vector>

#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/BlockTable.h"
#include "board/cells/Direction.h"
#include "board/falling/Delay.h"
#include "engine/base/Math.h"

namespace config {
struct LevelBlockData;
struct LevelTiledData;
}  // namespace config

namespace board {

class EntryTiled;
class TiledMap;
class TiledMono;

class Tiled {
 public:
  static constexpr float WIDTH = 1.16f, HEIGHT = 1.16f;  // of a cell, in the board's units

  Tiled(TiledMap& map, int row, int col, int guid);
  virtual ~Tiled();
  Tiled(const Tiled&) = delete;
  Tiled& operator=(const Tiled&) = delete;

  virtual void Refresh(const config::LevelTiledData& record);  // a new level; before its content is made
  virtual void OnQuit();                                       // gives its content back

  int Row() const { return m_row; }
  int Col() const { return m_col; }
  int Guid() const { return m_guid; }  // its index in the grid; entry cells that of the cell they feed + 1000
  const config::LevelTiledData& TiledTableData() const { return *m_record; }
  engine::Vec3 LocalPosition() const { return m_localPosition; }
  engine::Vec3 Position() const;  // in the world

  // --- content ---
  Blocker* CanMoveBlocker = nullptr;
  std::vector<Blocker*> BlockerList;
  Blocker* At(BlockLayer layer) const;  // the first of this layer, or null
  Blocker* TopTopBlocker() const { return At(BlockLayer::TopTop); }
  Blocker* TopBlocker() const { return At(BlockLayer::Top); }
  Blocker* MiddleBlocker() const { return At(BlockLayer::Middle); }
  Blocker* BottomBlocker() const { return At(BlockLayer::Bottom); }
  Blocker* BelowBottomBlocker() const { return At(BlockLayer::BelowBottom); }
  Blocker* MatchBlocker() const;  // what a hit or a match reaches first; may be null
  bool IsEmptyTiled() const { return m_valid && !CanMoveBlocker && BlockerList.empty(); }
  void AddBlocker(Blocker* blocker);
  void RemoveBlocker(Blocker* blocker, bool isNotify);  // notify: pieces may fall in now
  void SwitchCanMoveBlocker(Tiled& other, bool setLocalPosition);
  void NotifyBlockerLogicalDestroyed();  // something left it for good: water may come

  // --- content at the start of a level; by the TiledMap (Tiled_Content.cpp) ---
  void GenerateBorder();
  void GenerateBlocker();
  void GenerateMultiTiledBlocker();     // obstacles over several cells, once all others stand
  void GenerateCanMoveBlocker();        // one that makes no match
  void GenerateCanMoveBlocker(int id);  // both only where a piece is still needed
  // Where the cell is open; null elsewhere.
  Blocker* ForceGenerateCanMoveBlocker(const config::LevelBlockData& piece);
  bool IsNeedGen() const { return m_isNeedGen && m_stickyBlockerId < 1; }
  void SetNeedGen(bool need) { m_isNeedGen = need; }

  // --- a special piece is born here ---
  int GetSpecialID() const { return m_specialBlockerIdx; }  // waiting to be born; 0: none
  void SetSpecialID(int id);
  void DelayUpdateToSpecial();
  struct Birth {
    BornEffect bornEffect = BornEffect::none;
    bool playRebound = true, needTarget = true, isShowDes = true, needFalling = true,
         needTriggerVibrate = true;
  };
  Blocker* UpdateToSpecial(int id, const Birth& birth);

  // --- neighbours; null beyond the grid ---
  Tiled* Neighbor(Direction d) const { return m_neighbors[size_t(d)]; }  // Down to RightUp
  Tiled* GetNeighborTop() const { return Neighbor(Direction::Up); }
  Tiled* GetNeighborBottom() const { return Neighbor(Direction::Down); }
  Tiled* GetNeighborLeft() const { return Neighbor(Direction::Left); }
  Tiled* GetNeighborRight() const { return Neighbor(Direction::Right); }
  Tiled* LocalNeighbor(Direction d) const;  // as if it fell down
  Tiled* GetPrevTiled() const;
  Tiled* GetNextTiled() const;
  Direction FallingDir() const { return m_fallingDir; }
  int PrevTiledGuid = -1, NextTiledGuid = -1;

  // --- what it allows ---
  bool IsValidTiled() const { return m_valid; }  // part of the board
  bool Occupy() const;
  bool InValidOrOccupy() const { return !m_valid || Occupy(); }
  bool HasForbidMove() const;
  bool HasForbidSwitch() const;
  bool IsLocked() const { return !m_valid || HasForbidMove(); }
  virtual bool CanMove() const;
  bool CanSwitch() const;
  bool CanSwitchInDirection(Direction d) const { return CanSwitch() && SwitchDirectionHaveBorderBlocker(d); }
  bool SwitchDirectionHaveBorderBlocker(Direction d) const;  // no wall that way, whatever the name says
  bool IsLeftWalled() const;
  bool IsTopWalled() const;
  Blocker* GetEliminableBorder(int id) const;  // 203 on its left edge, 204 on its top edge; null without
  bool IsCanSwitchNoMatchBlocker() const;      // open for a piece
  bool ActiveMatch() const { return m_valid && CanMoveBlocker && CanMoveBlocker->ActiveMatch(); }
  bool IsTiledNeedGenAndCanSwitch() const { return m_valid && IsNeedGen() && !HasForbidSwitch(); }
  bool IsCanCrushBottomBlocker() const;

  // --- teleports, entries, exits ---
  virtual bool IsTeleportIn() const;
  virtual bool IsTeleportOut() const;
  virtual bool IsEnterPoint() const;
  EntryTiled* EnterPoint = nullptr;   // the cell from which new pieces come in here
  std::vector<int> DropIDList;        // drops still to come in at this teleport exit
  bool ForbidFindEnterPoint = false;  // not an entry for now
  bool IsRecycle = false;             // some ingredient leaves the board here
  bool CheckIsRecycleTiled() const;
  void RecyleIngredients();

  // --- marks: counted, so that several may hold one cell ---
  bool Marked() const { return m_markCount > 0; }  // takes no piece
  void SetMarked(bool marked) { marked ? ++m_markCount : m_markCount > 0 ? --m_markCount : 0; }

  // --- arrival (Tiled_Falling.cpp): may a piece come from `from` to here ---
  bool CanArrive(const Tiled* from) const;
  virtual bool CanGoIn() const { return CanArrive(nullptr); }
  bool CheckCanArriveFromLineTiled(const Tiled* from, bool checkMark);
  bool CheckCanArriveFromSlantTiled(Tiled* from);
  bool IsWalledFrom(const Tiled& from, Direction way) const;  // on a straight step
  Tiled* OnGetPrevTiledAround();                              // whose turn it is to feed this one, straight
  Tiled* OnGetSlantTiled();                                   // and diagonally
  Tiled* CheckSlantArrvieTiled();                             // where its own piece may slide
  bool HasValidEnterPoint();
  bool IsConnectedToEnterPoint();
  Tiled* FindPrevTiled();
  bool PrevTiledCanFalling();
  Tiled* CheckNextArriveTiled();         // where its own piece falls next
  void CheckTriggerFall(bool self);      // something has gone: let others fall
  Tiled* TryArrivingTiled = nullptr;     // where its piece waits to go
  bool TempStopFalling = false;          // a hat is taking the piece that comes
  bool IsFakePosByMovableMulti = false;  // an obstacle over several cells is passing
  bool JamJumpEntry = false;             // jam closes this entry
  bool IsObstructionBlock = false;       // reserved by a spawner: its piece stays
  void StartFalling() {
    if (CanMoveBlocker) CanMoveBlocker->StartFalling();
  }
  void StopFalling(Direction toDir);

  // --- crushing (Tiled_Crush.cpp) ---
  void DestroyBlocker(int id, bool isMatch, bool destroyMiddle);
  bool DestroyTopAndMiddleBlockers(int id, bool checkTop);
  void TriggerAroundDestroyBlocker(Blocker* trigger, EffectType effect);
  bool ChangeChameleonColor(int color, EffectType effect, bool fromLine);
  void DestroyAllBlockers(EffectType effect, bool withoutBottom);  // something heavy passes over the cell
  void CheckDestroyBlockers();                                     // a hat swallows what fell in
  bool IsChanged = false;                                          // the cover took a hit meant for the piece
  Tiled* BeTriggerTiled = nullptr;                                 // whose effect set this one off
  bool BeforeNoCheckMatch = false;  // a match was put off: one of its pieces still falls

  // --- matching ---
  bool CanMatchCrush() const;
  bool GetIsMatchAround(int color) const;
  std::vector<Blocker*>& FindMatchesAround(std::vector<Blocker*>& found);
  void DelayCheckCanMove(float delay);

  // --- targets ---
  Blocker* FindBlockerByTargetDataId(int targetId) const;
  int TryGetTargetID(int targetId) const;  // the id of what counts for it here; -1: nothing
  bool ContainTarget(int targetId) const { return m_valid && TryGetTargetID(targetId) != -1; }
  bool CheckCanUseBoost() const;           // the player may aim a booster here
  bool IsValidToPopBottomBlocker() const;  // the floor can be reached
  int CountConnectivity() const;  // lines, squares and corners of free pieces through it; -1: no cell

  // --- square pieces that fly here; several may, and each takes its mark back ---
  bool IsSquareTarget() const;  // or another cell of the same obstacle, where that is hit as one
  bool GetIsSquareTarget() const { return m_addSelectTiledCount > 0; }  // this very cell
  void SetSquareTarget(bool target);
  Blocker* SquareMatchBlocker() const;  // what such a piece could hit; null: nothing
  int SquareEffectTiledBlkGUID = -1;    // what a square piece's own blast has hit and left standing

  // --- looks ---
  bool IsDisplay = true;
  void RefreshDisplay();  // a cover has closed, opened or gone; pieces under it match and fall again
  void PlayLightAnimation();
  void SetActive(bool active);
  TiledMono* Mono = nullptr;  // null while the board isn't shown

 protected:
  bool m_valid = false;
  int m_row, m_col;
  const int m_guid;
  TiledMap& m_map;
  const config::LevelTiledData* m_record = nullptr;
  Direction m_fallingDir = Direction::Down;
  engine::Vec3 m_localPosition;

 private:
  friend class TiledMap;
  // Several sources that could feed one cell take turns.
  struct Turn {
    std::vector<Tiled*> candidates;
    const Tiled* last = nullptr;
    size_t next = 0;
    Tiled* Take();
  };
  void CheckLocalNeighbors();
  void OfferSlant(Tiled* from);
  bool IsSlantStoppedByWalls(const Tiled& from, Direction d) const;
  bool IsValidSlant(Tiled* to);
  bool OnCheckConnected();
  void FindMoreMatches(Direction d, int color, std::vector<Blocker*>& found);
  void FilterInvalidNeighbors(std::vector<Blocker*>& found);
  void SpreadColor(Blocker& piece);
  template <class Visit>
  void ForEachOpenNeighbor(Visit visit);

  std::array<Tiled*, 9> m_neighbors{};
  Turn m_straight, m_slant;
  int m_specialBlockerIdx = 0, m_stickyBlockerId = -1, m_markCount = 0, m_addSelectTiledCount = 0;
  bool m_isSaved = false;  // the record lists what lay here when the level was left
  bool m_isCovered = false;
  bool m_isNeedGen = true, m_leftBorder = false, m_topBorder = false;
  Delay m_specialTimer;
};

}  // namespace board
