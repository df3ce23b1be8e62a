#pragma once
// The pictures of files that the graphics chip holds. A sheet gets there when it is loaded or first seen. It stays until
// the chip holds more than it should; then those leave that were seen longest ago. They come back by themselves.
#include <cstddef>
#include <string>
#include <vector>

namespace engine {

class Camera;
class DrawList;
class Node;

struct Sheet {
  std::string name;
  int width = 0, height = 0;
  size_t bytes = 0;     // of a chip that reads blocks
  size_t unpacked = 0;  // what it takes here, where the chip reads none
  bool isSeen = false;  // in the last picture
};
std::vector<Sheet> SheetsOnChip();               // the largest first
inline constexpr size_t kSheetsKept = 36 << 20;  // bytes: what was seen a moment ago is often seen again
void KeepSheets(size_t bytes = kSheetsKept);     // 0: only what is seen

// While the game is played, no frame waits for a sheet. Whoever shows a place or a window asks first:
//
//   const auto isHere = [&] { return AreSheetsHere(window); };
//   co_await Until(isHere, 0.3f);
//
// That asks for all that the active parts below this node show, faded out or not; the node itself may still be switched
// off. Windows that are kept out of sight are passed over. What isn't waited for appears some frames later.
bool AreSheetsHere(const Node& place);
bool AreSheetsHere();                 // of all places: a curtain may open
bool AreSheetsHere(DrawList& drawn);  // of all that was drawn into it
// Of what a camera that is still switched off will see there. Nobody else waits for that.
bool AreSheetsHere(const Node& place, const Camera& lens);
void KeepPictureUntilSheetsAreHere();  // the old place stays in sight for that long, instead of half of the new one

// Else, as for a picture or a test, drawing waits, and all is always here.
bool LetSheetsComeLater(bool later);  // returns what held before
bool DoSheetsComeLater();

}  // namespace engine
