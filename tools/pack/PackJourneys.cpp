// The boards of the journeys. One that no swap solves would hold the player there for good.
#include "minigames/journey/ConquerLevelDataTable.h"
#include "minigames/journey/ConquerLevelTiled.h"
#include "pack/Roads.h"

namespace pack {

// Each file may hold several boards, which are numbered from 1 in their order; the number goes
// into the name of the table and into the messages.
void PackJourneys(Packing& packing) {
  using namespace minigames;
  const std::string folder = "journeys";
  for (const std::string& file : packing.FilesIn(folder)) {
    packing.mistakes.Catch(packing.Shown(file), [&] {
      // Skips the folder and its slash: "journeys/12.txt" gives 12.
      const int journey = std::atoi(file.c_str() + folder.size() + 1);
      int number = 0;
      for (const ConquerLevelDataTable& board : ParseJourneyBoards(packing.Read(file), file)) {
        ++number;
        ConquerLevelTileds tileds(board.Pieces());
        for (int guid = 0; guid < tileds.Count(); ++guid) {
          // Each tile is checked on a fresh copy, so nothing that a check changes can reach the
          // next one or FindMoves below.
          if (!ConquerLevelTileds(tileds).CheckMatch(guid).empty())
            throw engine::JsonError(file, 0,
                                    "board " + std::to_string(number) + " has a match from the start");
        }
        if (tileds.FindMoves().empty())
          throw engine::JsonError(file, 0, "no swap solves board " + std::to_string(number));
        packing.Add("tables/" + ConquerLevelDataTable::NameOf(journey, number), board.ToBytes(), file);
      }
    });
  }
}

}  // namespace pack
