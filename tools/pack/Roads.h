#pragma once
// The roads from content to package, one for each kind. Each walks its files, reports what is wrong with them
// and adds what the game loads. Those that take long are apart, in paint/Roads.h.
#include <map>

#include "paint/Roads.h"

namespace pack {

void PackAssets(Packing& packing);     // textlooks/, materials/ and others that the game reads as they stand
void PackFonts(Packing& packing);      // fonts.json
void CheckDrawings(Packing& packing);  // names the colours and parts that drawings/ ask for and nobody has
void PackTables(Packing& packing);     // tables/, levels/, texts/, settings/
// One of these, with the pieces in the folder of its name.
std::string ReadWhole(const std::string& file, Packing& packing);
// "tables/BlockTable.json", for the game's own code.
void LoadTable(const std::string& file, Packing& packing);
// By "levels/000012.txt": what tools/curves wrote beside their curves, for the levels themselves.
std::map<std::string, std::vector<int>> ReadUsualScores(Packing& packing);
void PackLevelTables(Packing& packing);   // how many levels there are, their colours, what they explain
void PackKnockBall(Packing& packing);     // knockball/
void PackPins(Packing& packing);          // pins/
void PackJourneys(Packing& packing);      // journeys/
void PackLands(Packing& packing);         // lands/
void PackCertificates(Packing& packing);  // by which a phone knows the servers
void PackExperiments(Packing& packing);   // experiments.json, with the remote topics
void PackTemplates(Packing& packing);     // templates/; last, since they name what the others pack

}  // namespace pack
