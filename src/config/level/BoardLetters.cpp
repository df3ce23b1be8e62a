#include "config/level/BoardLetters.h"

#include "config/level/BlockerID.h"

namespace config {
namespace {

using namespace BlockerID;

// Letters are pieces and specials, digits a box and its layers, marks what lies under or over a piece or at
// its edge. Not free: . _ - + { } and the space.
constexpr BoardLetter kLetters[] = {
    {'r', baseredid, "red", baseredid},
    {'g', basegreenid, "green", basegreenid},
    {'b', baseblueid, "blue", baseblueid},
    {'y', baseyellowid, "yellow", baseyellowid},
    {'p', basepurpleid, "purple", basepurpleid},

    {'H', horizontal, "row", horizontal},        // clears its row
    {'V', vertical, "column", vertical},         // clears its column
    {'B', package, "bomb", package},             // clears what is around it
    {'C', multicolor, "colorbomb", multicolor},  // clears a colour
    {'S', squareid, "kite", squareid},           // flies to a target

    {'1', cookies_a_id, "cookie", cookies_a_id},
    {'2', cookies_b_id, "cookie", cookies_a_id},
    {'3', cookies_c_id, "cookie", cookies_a_id},
    {'4', cookies_d_id, "cookie", cookies_a_id},
    {'5', cookies_e_id, "cookie", cookies_a_id},

    {0, gift_box_a_id, "parcel", gift_box_a_id},
    {0, gift_box_b_id, "parcel", gift_box_a_id},
    {0, gift_box_c_id, "parcel", gift_box_a_id},

    {',', bottom_a_id, "grass", bottom_a_id},  // one layer
    {';', bottom_b_id, "grass", bottom_a_id},  // two
    {':', bottom_c_id, "grass", bottom_a_id},  // three

    {'#', toplockid, "lock", toplockid},  // holds the piece
    {'o', jelly_01, "jelly", jelly_02},   // around the piece
    {'O', jelly_02, "jelly", jelly_02},   // twice
    {'i', penguin, "penguin", penguin},   // leaves the board at its lower edge

    {'d', duck_id, "duck", duck_id},  // waits for the water
    {'~', duck_water_id, "water", duck_water_id},
    {'=', duck_sand_one_id, "sand", duck_sand_one_id},  // keeps it out
    {'%', duck_sand_two_id, "sand", duck_sand_one_id},

    {'|', left_rope, "wall", left_rope},  // on the left edge
    {'^', top_rope, "wall", top_rope},    // on the upper edge
};

template <class Matches>
const BoardLetter* Find(Matches matches) {
  for (const BoardLetter& row : kLetters) {
    if (matches(row)) return &row;
  }
  return nullptr;
}

}  // namespace

const BoardLetter* FindBlockByLetter(char letter) {
  return Find([letter](const BoardLetter& row) { return row.letter == letter; });
}

const BoardLetter* FindBlockById(int id) {
  return Find([id](const BoardLetter& row) { return row.id == id; });
}

const BoardLetter* FindBlockByName(std::string_view name) {
  return Find([name](const BoardLetter& row) { return row.name == name; });
}

std::string DrawBlock(int id) {
  const BoardLetter* row = FindBlockById(id);
  return row && row->letter ? std::string(1, row->letter) : "{" + std::to_string(id) + "}";
}

}  // namespace config
