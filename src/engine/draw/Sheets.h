#pragma once
// The pictures of files that the graphics chip holds. A sheet gets there when it is loaded or first seen. It stays until
// the chip holds more than it should; then those leave that were seen longest ago. They come back by themselves.
#include <cstddef>
#include <string>
#include <vector>

namespace engine {

struct Sheet {
  std::string name;
  int width = 0, height = 0;
  size_t bytes = 0;     // of a chip that reads blocks
  size_t unpacked = 0;  // what it takes here, where the chip reads none
  bool isSeen = false;  // in the last picture
};
std::vector<Sheet> SheetsOnChip();  // the largest first
void KeepSheets(size_t bytes);      // 48 MB unless told otherwise; 0: only what is seen

// While the game is played, no frame waits for a sheet. What comes into the picture appears some frames later, whole;
// a part that changes stays out until its sheet is there. Else, as for a picture or a test, drawing waits.
bool LetSheetsComeLater(bool later);  // returns what held before
bool DoSheetsComeLater();
bool AreSheetsHere();                  // all that the last picture needed: a curtain may open
void KeepPictureUntilSheetsAreHere();  // the old place stays in sight for that long, instead of half of the new one

}  // namespace engine
