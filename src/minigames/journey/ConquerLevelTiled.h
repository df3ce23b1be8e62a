#pragma once
// The rules of a journey's small boards: rows of nine cells with pieces of four kinds. Three in a line go, and so does a
// square of four. A swap has to bring that about.
//
//   ConquerLevelTileds tileds({1, 2, 1, 1, 0, 0, 0, 0, 0,  2, 1, 2, 3, 0, 0, 0, 0, 0});
//   tileds.Switch(1, 10);
//   tileds.CheckMatch(1);      // 1, 0, 2, 3: these cells are cleared
#include <utility>
#include <vector>

namespace minigames {

struct ConquerLevelTiled {
  int Id = 0;              // the kind of its piece, 1 to 4; 0: none
  bool IsDestroy = false;  // the piece is going
  bool CanMove() const { return Id > 0 && !IsDestroy; }
};

class ConquerLevelTileds {
 public:
  static constexpr int COLS = 9, Kinds = 4;

  ConquerLevelTileds() = default;
  // Row by row; what is no kind of piece is an empty cell.
  explicit ConquerLevelTileds(const std::vector<int>& ids);

  int Rows() const { return int(m_tileds.size()) / COLS; }
  int Count() const { return int(m_tileds.size()); }
  const ConquerLevelTiled& operator[](int guid) const { return m_tileds[size_t(guid)]; }
  int GuidAt(int row, int col) const;  // -1 beside the board
  bool AreNeighbors(int guid, int other) const;

  void Switch(int guid, int other) { std::swap(m_tileds[size_t(guid)], m_tileds[size_t(other)]); }
  std::vector<int> CheckMatch(int orign);  // the cells around this one whose pieces go, from now on
  void Clear(int guid) { m_tileds[size_t(guid)] = {}; }

  std::vector<std::pair<int, int>> FindMoves() const;  // the swaps that clear something

 private:
  struct Step {
    int row, col;
  };
  int Next(int guid, Step step) const;
  bool IsSame(int guid, int id) const {
    return guid >= 0 && (*this)[guid].CanMove() && (*this)[guid].Id == id;
  }
  void FindMatchesAround(int guid, std::vector<int>& found) const;
  void FilterInvalidNeighbors(int guid, std::vector<int>& found) const;
  std::vector<int> CheckSquare(int orign) const;

  std::vector<ConquerLevelTiled> m_tileds;
};

}  // namespace minigames
