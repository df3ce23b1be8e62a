#pragma once
// Finds cells for the special pieces that boosters bring, by one of four plans. Which one is a matter of how
// hard the level shall be; without a word on that it is plan C.
#include <array>
#include <optional>

#include "boosters/placement/CellRanking.h"

namespace boosters {

enum class PlanType { None, PlanA, PlanB, PlanC, PlanD };

// In the order in which plans A and B find cells for them.
enum class PieceKind { SameColor, Line, Area, Square };

class PlacementPlans {
 public:
  // By the place of each piece in the list; those that find no cell are left out.
  using Cells = std::map<size_t, board::Tiled*>;
  // Nothing comes onto the cells that are kept.
  static Cells Find(PlanType plan, const std::vector<PieceKind>& pieces,
                    const std::vector<board::Tiled*>& kept = {});

 private:
  explicit PlacementPlans(const std::vector<PieceKind>& pieces) : m_pieces(pieces) {}
  void PlanA();
  void PlanB();
  void PlanC();
  void PlanD();
  // --- A and B: each next piece keeps away from special ones, and spares matches for lollipops ---
  void ResetPenalties();
  void PlaceApart(PieceKind kind);
  void SetPlanAPriority(const board::Tiled& special);
  board::Tiled* GetNeedPosByPlanA() const;
  // --- D: one piece comes beside a special one ---
  board::Tiled* GetBoostNearPosByPlanD();

  void Place(size_t piece, board::Tiled* tiled);
  template <class F>
  void ForEach(PieceKind kind, F place);
  std::vector<board::Tiled*> SpecialCells() const;

  const std::vector<PieceKind>& m_pieces;
  Cells m_found;
  CellRanking m_ranking;
  std::map<const board::Tiled*, int> m_penalties;  // 0 to 3; the higher, the closer to special pieces
  std::vector<board::Tiled*> m_alreadyBoostList;
};

}  // namespace boosters
