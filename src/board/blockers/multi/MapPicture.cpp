/*
 * Draws a map by marking a fine grid of ground, eight parts to a cell's side, and noting a piece
 * for each thing laid on it. The path comes first, then the box's place, islands, the compass's
 * place and decorations; islands and decorations go only where the ground marked so far lets them.
 * Lots come from the level's generator, so the number and order of draws are part of the result:
 * one added, dropped or moved changes what follows. Only the pieces are handed out, the ground
 * goes with the painter.
 */
#include "board/blockers/multi/MapPicture.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "board/blockers/multi/MapShapes.h"
#include "board/cells/Direction.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

using D = Direction;
using namespace map_shapes;

constexpr int kSide = 8;  // parts of a cell's side
constexpr float kPart = 0.15f, kBackwards = 0.25f;
constexpr int kMostSteps = 100, kEnoughPlaces = 4, kSmallMap = 25;
// The order of the values counts: IsOnSea takes everything up to Path as open surroundings and all
// above it as an obstacle.
enum Ground { Sea = 0, Path = 1, Reserved = 2, Island = 3, Taken = 5 };

class Painter {
 public:
  Painter(int rows, int cols) : m_rows(rows), m_cols(cols) {
    m_picture.items.resize(size_t(rows * cols));
    m_ground.assign(size_t(rows * kSide), std::vector<int>(size_t(cols * kSide), Sea));
  }

  // Good for one call, as the picture is moved out at the end. The box is reserved before the
  // islands so that they keep off it; the compass comes after them and overwrites the ground in
  // the middle of cell 0.
  MapPicture Draw() {
    LayPath();
    Reserve(kDecorations[Box], Last());
    LayIslands();
    Reserve(kDecorations[Compass], 0);
    Decorate({Mountain, Cloth, VoyagerShip, Skull}, m_rows * m_cols <= kSmallMap ? 4 : 3);
    Decorate({LightTower, Tree, BrokenShip, Wave, Dolphins, FloatBottle, Whale}, 1);
    return std::move(m_picture);
  }

 private:
  int Last() const { return m_rows * m_cols - 1; }
  int Height() const { return m_rows * kSide; }
  int Width() const { return m_cols * kSide; }
  int& At(int row, int col) { return m_ground[size_t(row)][size_t(col)]; }

  // --- the path ---

  struct Step {
    int item;
    D way;
    float weight;
  };

  // Cell 0 counts as visited, but the first piece is drawn in the second cell, since DrawPath runs
  // for a cell when the path leaves it. The leading None lets LeadsToBox look back two ways from
  // the start: after 0 to 1, a step right to 2 is allowed and one more to 3 is not.
  void LayPath() {
    const bool isRight = Level().RandomRange(0.0f, 1.0f) > 0.5f;
    int item = isRight ? 1 : m_cols;
    m_ways = {D::None, isRight ? D::Right : D::Down};
    m_path = {0, item};
    for (int i = 0; i < kMostSteps && item != Last(); ++i) item = NextOnPath(item);
  }

  // Steps left and right are offered only within the row, as item - 1 or item + 1 would otherwise
  // slip into a neighbouring one; LeadsToBox turns down rows off the map. If nothing is left, down
  // and right are offered again without the rule on third steps, with weight 0.
  std::vector<Step> StepsFrom(int item) const {
    const D came = m_ways.back();
    const bool hasRight = item % m_cols < m_cols - 1;
    const bool hasLeft = item % m_cols > 0;
    std::vector<Step> steps;
    auto offer = [&](bool isOpen, const Step& step, bool forbidsThird) {
      if (isOpen && LeadsToBox(step.item, step.way, forbidsThird)) steps.push_back(step);
    };
    // On 6 rows and 9 columns up weighs 1.5, down 6, right 9 and left 2.25, so the path leans
    // towards the last cell but can wander back.
    offer(came != D::Down, {item - m_cols, D::Up, float(m_rows) * kBackwards}, true);
    offer(came != D::Up, {item + m_cols, D::Down, float(m_rows)}, true);
    offer(hasRight && came != D::Left, {item + 1, D::Right, float(m_cols)}, true);
    offer(hasLeft && came != D::Right, {item - 1, D::Left, float(m_cols) * kBackwards}, false);
    if (!steps.empty()) return steps;
    offer(came != D::Up, {item + m_cols, D::Down, 0}, false);
    offer(hasRight && came != D::Left, {item + 1, D::Right, 0}, false);
    return steps;
  }

  int NextOnPath(int item) {
    const std::vector<Step> steps = StepsFrom(item);
    if (steps.empty()) {
      m_ways.push_back(m_ways.back());
      return 0;
    }
    // With up 1.5, down 6 and right 9, a draw of 7 leaves 5.5 after up and -0.5 after down, so
    // down is taken. If the remainder ends between 0 and -0.01 the last step offered is taken
    // instead; that also settles the case where all weights are 0.
    float all = 0;
    for (const Step& step : steps) all += step.weight;
    float left = Level().RandomRange(0.0f, all);
    const Step* chosen = &steps.back();
    for (const Step& step : steps) {
      left -= step.weight;
      if (left > 0) continue;
      if (std::abs(left) > 0.01f) chosen = &step;
      break;
    }
    m_path.push_back(chosen->item);
    // The last entry of m_ways is still the way by which this cell was entered, so the piece has
    // to be drawn before the new way is added.
    DrawPath(item, m_ways.back(), chosen->way);
    m_ways.push_back(chosen->way);
    return chosen->item;
  }

  // At most two steps that way in a row, and from there on the box can still be reached.
  bool LeadsToBox(int item, D way, bool forbidsThird) const {
    if (item < 0 || item > Last() || IsOnPath(item)) return false;
    if (forbidsThird && m_ways[m_ways.size() - 1] == way && m_ways[m_ways.size() - 2] == way) return false;
    // Serves as queue and as list of visited cells in one. It grows while it is walked, hence the
    // index instead of an iterator.
    std::vector<int> reached{item};
    for (size_t i = 0; i < reached.size(); ++i) {
      const int from = reached[i], col = from % m_cols;
      if (from == Last()) return true;
      for (int to :
           {from - m_cols, from + m_cols, col > 0 ? from - 1 : -1, col < m_cols - 1 ? from + 1 : -1}) {
        if (to >= 0 && to <= Last() && !IsOnPath(to) &&
            std::find(reached.begin(), reached.end(), to) == reached.end())
          reached.push_back(to);
      }
    }
    return false;
  }
  bool IsOnPath(int item) const { return std::find(m_path.begin(), m_path.end(), item) != m_path.end(); }

  void DrawPath(int item, D from, D to) {
    MapPicture::Piece& piece = m_picture.items[size_t(item)].path;
    if (from == to) {
      Turn(piece, 0, Level().RandomRange(0.0f, 1.0f) > 0.5f ? 0 : 180,
           from == D::Up || from == D::Down ? 90 : 0);
      piece.kind = m_straights++ % kStraights;
    } else {
      constexpr struct {
        D from, to;
        int turn;
      } kCurves[] = {{D::Down, D::Right, 270}, {D::Down, D::Left, 0},  {D::Up, D::Left, 90},
                     {D::Up, D::Right, 180},   {D::Left, D::Up, 270},  {D::Left, D::Down, 180},
                     {D::Right, D::Up, 0},     {D::Right, D::Down, 90}};
      for (const auto& curve : kCurves) {
        if (curve.from == from && curve.to == to) Turn(piece, 0, 0, curve.turn);
      }
      // The straight pieces come first in kPaths and the curves behind them; each group is used in
      // turn.
      piece.kind = kStraights + m_curves++ % (int(std::size(kPaths)) - kStraights);
    }
    Stamp(Turned(kPaths[piece.kind], piece), item / m_cols * kSide, item % m_cols * kSide, Path, true);
  }

  // About each axis, in degrees.
  static void Turn(MapPicture::Piece& piece, int x, int y, int z) {
    // Half a turn about x or y equals a mirroring and a turn by 180 degrees, and mirroring
    // reverses the sense of the turn about z, hence 180 - z each time. So 0, 180, 90 gives flipY
    // with angle 90, and 0, 180, 0 gives flipY with angle 180. Any x or y that is not a full turn
    // counts as half a one.
    piece.flipX = x % 360;
    piece.flipY = y % 360;
    if (piece.flipX) z = 180 - z;
    if (piece.flipY) z = 180 - z;
    piece.angle = (z % 360 + 360) % 360;
  }

  // --- shapes on the ground ---

  using Mask = std::vector<std::vector<bool>>;

  static Mask Turned(const Shape& shape, const MapPicture::Piece& piece) {
    Mask mask;
    for (std::string_view row : shape.rows()) {
      mask.emplace_back();
      for (char part : row) mask.back().push_back(part == '#');
    }
    // Mirrored first, then turned, as a Piece is defined; the other way round the marked ground
    // would not match the picture.
    if (piece.flipX) {
      for (auto& row : mask) std::reverse(row.begin(), row.end());
    }
    if (piece.flipY) std::reverse(mask.begin(), mask.end());
    for (int angle = piece.angle; angle >= 90; angle -= 90) mask = QuarterTurned(mask);
    return mask;
  }
  // A quarter turn to the left: the last column becomes the first row, and 2 rows by 3 columns
  // become 3 by 2.
  static Mask QuarterTurned(const Mask& old) {
    const size_t height = old.size(), width = old.front().size();
    Mask mask(width, std::vector<bool>(height));
    for (size_t i = 0; i < width; ++i) {
      for (size_t j = 0; j < height; ++j) mask[i][j] = old[j][width - 1 - i];
    }
    return mask;
  }

  // A mask that would stick out of the ground is dropped whole. With gaps, its empty parts are set
  // to sea and wipe what was there; without, they leave it alone.
  void Stamp(const Mask& mask, int top, int left, int ground, bool withGaps) {
    if (top < 0 || left < 0 || top + int(mask.size()) > Height() || left + int(mask.front().size()) > Width())
      return;
    for (size_t row = 0; row < mask.size(); ++row) {
      for (size_t col = 0; col < mask[row].size(); ++col) {
        if (mask[row][col] || withGaps) At(top + int(row), left + int(col)) = mask[row][col] ? ground : Sea;
      }
    }
  }

  // In the middle of a cell.
  void Reserve(const Shape& shape, int item) {
    const Mask mask = Turned(shape, {});
    Stamp(mask, item / m_cols * kSide + kSide / 2 - int(mask.size()) / 2,
          item % m_cols * kSide + kSide / 2 - int(mask.front().size()) / 2, Reserved, true);
  }

  // Only the filled parts need sea under them; the gaps of a shape may lie over other things.
  bool IsFree(const Mask& mask, int top, int left) {
    if (top < 0 || left < 0 || top + int(mask.size()) > Height() || left + int(mask.front().size()) > Width())
      return false;
    for (size_t row = 0; row < mask.size(); ++row) {
      for (size_t col = 0; col < mask[row].size(); ++col) {
        if (mask[row][col] && At(top + int(row), left + int(col)) != Sea) return false;
      }
    }
    return true;
  }

  void Place(MapPicture::Piece& piece, const Mask& mask, int top, int left, int ground) {
    const int row = top / kSide, col = left / kSide;
    // The piece belongs to the cell of the mask's upper left corner, even if its middle lies in
    // another. A mask 10 wide at left 12 starts in column 1, whose middle is at 12; its own middle
    // is at 17, so x is 5 * 0.15 = 0.75. y is negated because rows count downwards.
    piece.x = (float(mask.front().size()) * 0.5f + float(left) - (float(col) + 0.5f) * kSide) * kPart;
    piece.y = -(float(mask.size()) * 0.5f + float(top) - (float(row) + 0.5f) * kSide) * kPart;
    Stamp(mask, top, left, ground, false);
  }
  MapPicture::Item& ItemAt(int top, int left) {
    return m_picture.items[size_t(top / kSide * m_cols + left / kSide)];
  }

  // --- islands, each along a side or in a corner ---

  struct Spot {
    MapPicture::Piece piece;
    Mask mask;
    int top, left;
  };

  void LayIslands() {
    for (int kind = 0; kind < int(std::size(kIslands)); ++kind) {
      std::vector<Spot> spots;
      for (const IslandPlace& place : kIslandPlaces[kind]) {
        // Asked only between places, so the turns of one place can bring the number above four.
        if (int(spots.size()) >= kEnoughPlaces) break;
        for (const auto& [x, y, z] : place.turns) {
          Spot spot{{.kind = kind}, {}, 0, 0};
          Turn(spot.piece, x, y, z);
          spot.mask = Turned(kIslands[kind], spot.piece);
          if (FindSpot(place.at, spot)) spots.push_back(std::move(spot));
        }
      }
      if (spots.empty()) continue;
      const Spot& spot = spots[size_t(Level().RandomRange(0, int(spots.size())))];
      // The assignment yields the piece stored in the picture, not the one in the spot, so Place
      // writes the offsets where they are kept.
      MapPicture::Piece& piece = ItemAt(spot.top, spot.left).island = spot.piece;
      Place(piece, spot.mask, spot.top, spot.left, Island);
    }
  }

  bool FindSpot(D at, Spot& spot) {
    const int low = Height() - int(spot.mask.size()), right = Width() - int(spot.mask.front().size());
    // Each position tried is written into the spot, so after a success the spot says where the
    // island goes.
    auto fits = [&](int top, int left) { return IsFree(spot.mask, spot.top = top, spot.left = left); };
    // Moves by whole cells. The upper and left sides start one cell in, which leaves their common
    // corner to LeftUp.
    auto along = [&](int first, int end, auto position) {
      for (int i = first; i < end; i += kSide) {
        if (position(i)) return true;
      }
      return false;
    };
    switch (at) {
      case D::Up:
        return along(kSide, Width(), [&](int left) { return fits(0, left); });
      case D::Left:
        return along(kSide, Height(), [&](int top) { return fits(top, 0); });
      case D::Right:
        return along(0, Height(), [&](int top) { return fits(top, right); });
      case D::Down:
        return along(0, Width(), [&](int left) { return fits(low, left); });
      case D::LeftUp:
        return fits(0, 0);
      case D::RightDown:
        return fits(low, right);
      case D::LeftDown:
        return m_rows >= 3 && fits(low, 0);
      case D::RightUp:
        return m_cols >= 3 && fits(0, right);
      default:
        return false;
    }
  }

  // --- what swims and stands there ---

  void Decorate(const std::vector<int>& kinds, int distance) {
    // The step is always 1; the number is drawn all the same, as recorded games count on it.
    for (int top = 0; top <= Height(); top += Level().RandomRange(1, 2)) {
      for (int left = 0; left <= Width(); left += Level().RandomRange(1, 2)) {
        std::vector<int> fitting;
        for (int kind : kinds) {
          if (SuitsGround(kind, top, left, distance)) fitting.push_back(kind);
        }
        if (fitting.empty()) continue;
        // Drawn before the test whether the cell already has a decoration. The first one stays,
        // but the draw is spent all the same, and testing earlier would shift all later draws.
        const int kind = fitting[size_t(Level().RandomRange(0, int(fitting.size())))];
        MapPicture::Piece& piece = ItemAt(top, left).decoration;
        if (piece.kind >= 0) continue;
        piece.kind = kind;
        Place(piece, Turned(kDecorations[kind], {}), top, left, Taken);
      }
    }
  }

  bool SuitsGround(int kind, int top, int left, int distance) {
    const Mask mask = Turned(kDecorations[kind], {});
    const int low = top + int(mask.size()), right = left + int(mask.front().size());
    // Comes first so that IsOnIsland neither reads outside the ground nor spends a draw there.
    if (low > Height() || right > Width()) return false;
    // The island is asked about only if the sea does not suit, and its draw is spent even where
    // the margin of two parts then fails.
    const bool suits =
        (kind != Tree && IsOnSea(mask, top, left, distance)) ||
        (OneOf(kind, {LightTower, Mountain, Cloth, BrokenShip, Tree}) && IsOnIsland(mask, top, left));
    return suits && top >= 2 && left >= 2 && low + 2 <= Height() && right + 2 <= Width();
  }
  static bool OneOf(int kind, std::initializer_list<int> kinds) {
    return std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
  }

  bool IsOnSea(const Mask& mask, int top, int left, int distance) {
    const int low = top + int(mask.size()), right = left + int(mask.front().size());
    if (top < 3 || left < 3 || low + 3 > Height() || right + 3 > Width() || !IsFree(mask, top, left))
      return false;
    // Where a line at that distance would leave the ground, the surroundings are not examined.
    // Elsewhere one line on each side is, and the parts between it and the shape are not.
    if (top < distance || left < distance || low + distance >= Height() || right + distance >= Width())
      return true;
    auto isOpen = [&](int row, int col) { return At(row, col) <= Path; };
    for (int row = top; row < low; ++row) {
      if (!isOpen(row, left - distance) || !isOpen(row, right + distance)) return false;
    }
    for (int col = left; col < right; ++col) {
      if (!isOpen(top - distance, col) || !isOpen(low + distance, col)) return false;
    }
    return true;
  }

  bool IsOnIsland(const Mask& mask, int top, int left) {
    // Nine places in ten are refused by lot, and the draw is spent whatever the ground is.
    if (Level().RandomRange(0, 100) < 90) return false;
    for (size_t row = 0; row < mask.size(); ++row) {
      for (size_t col = 0; col < mask[row].size(); ++col) {
        if (mask[row][col] && At(top + int(row), left + int(col)) != Island) return false;
      }
    }
    return true;
  }

  const int m_rows, m_cols;
  MapPicture m_picture;
  std::vector<std::vector<int>> m_ground;
  std::vector<int> m_path;
  std::vector<D> m_ways;
  int m_straights = 0, m_curves = 0;
};

}  // namespace

MapPicture DrawMapPicture(int rows, int cols) {
  if (rows > 1 && cols > 1) return Painter(rows, cols).Draw();
  // The items are there even without a picture, so any cell can be looked up; their pieces keep
  // kind -1.
  MapPicture empty;
  empty.items.resize(size_t(rows * cols));
  return empty;
}

}  // namespace board
