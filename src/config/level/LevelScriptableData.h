#pragma once
// A level file: the board with its cells, targets and rules, and up to four boards that follow it.
//
//   LevelScriptableData level;
//   level.Read(bytes);                     // any version from 0 to 47; DataError leaves the level as it was
//   std::string bytes = level.Write();     // always version 47
#include <cstdint>
#include <map>
#include <memory>

#include "config/level/LevelDifficulty.h"
#include "config/level/LevelRecords.h"
#include "config/level/LevelTiledData.h"

namespace config {

class BinaryHelper;
struct LevelScriptableData;

enum class LIMIT { MOVES = 0 };
enum class MainLevelType { Normal = 0, CoinLevel = 1, CoinBlock = 2, BossLevel = 3 };

// A level that may lie within another: copied and compared with what it holds.
class NextLevel {
 public:
  NextLevel() = default;
  NextLevel(const NextLevel& other);
  NextLevel(NextLevel&&) noexcept = default;
  NextLevel& operator=(NextLevel other) noexcept;
  ~NextLevel();
  LevelScriptableData* get() const { return m_level.get(); }
  LevelScriptableData* operator->() const { return get(); }
  LevelScriptableData& operator*() const { return *get(); }
  explicit operator bool() const { return m_level != nullptr; }
  LevelScriptableData& Make();  // a new one in its place
  bool operator==(const NextLevel& other) const;

 private:
  std::unique_ptr<LevelScriptableData> m_level;
};

struct LevelScriptableData {
  static constexpr int VERSION = 47;
  static constexpr int MAX_COL = 9, MAX_ROW = 11, MAX_BOARDS = 5;

  int ByteCount = 0;   // of the file that was read
  int MyVersion = 0;   // likewise
  int WantedWins = 0;  // of a hundred games; known while it is drawn, and in no file
  int Lesson = 0;      // the obstacle that it introduces; likewise
  bool customizeItemAction = false;
  int levelNum = 0;
  LIMIT limitType = LIMIT::MOVES;
  int limit = 0;       // moves
  int colorLimit = 0;  // the first so many colours, when ColorLimitList is empty
  std::vector<int> stars;
  int randomSeed = 0;  // 0: another game each time
  int maxCols = MAX_COL, maxRows = MAX_ROW;
  int realCols = MAX_COL, realRows = MAX_ROW;  // what the board uses of them
  int boostEffectiveStep = 0;                  // the move at which boosters chosen before the level come in
  bool checkFalling = false;                   // false: a valid match is arranged at the start
  std::vector<LevelTargetData> targetList;
  std::vector<LevelDropData> dropDataList;
  std::vector<LevelTiledData> tiledData = std::vector<LevelTiledData>(MAX_COL * MAX_ROW);  // row by row

  // Lists of guids, unless said otherwise.
  std::vector<int> conveyerList, moveDirectionList, squareTargetList;
  std::vector<SplitBlockData> SplitList;
  std::vector<int> CantAsGreedyTargetList;
  std::vector<int> ColorLimitList;  // the colours in play, as ids of their pieces
  std::vector<int> CantAsBubbleTargetList;
  LevelDifficulty difficulty = LevelDifficulty::Default;
  std::vector<int> RibbionsKeyList;
  bool IsCheckEasy = false;
  int EasyLevelFailTimes = 0, EasyLevelBeginStep = 0;
  std::vector<int> ColorWeight;
  std::vector<int> IceCreamPathKeyList;
  int BeginMoveDirectionOrder = -1;  // -1: cells with a direction don't take turns
  std::vector<MagicHatWeightData> MagicBatWeight;
  MainLevelType LevelType = MainLevelType::Normal;
  std::vector<GiftBoxPageData> GiftBoxPageDataList;
  std::vector<int> CantAsGiftBoxTargetList, GiftBoxFirstTargetList;
  int BossId = 1, BossHp = 0;
  int CombatLoseHp = 0, CombatBlockCount = 0;
  int GirlNeedBolcker = 0, GirlNeedCount = 0, GirlAttack = 1;
  std::vector<int> CombatBlockFirstLst, BossFirstCombatLst;
  std::vector<int> FlippedTiledGuids;
  std::vector<LevelTiledData> FlippedTiledDatas;
  std::vector<int> MintList;
  std::vector<int> CreamMachineTileds;
  std::vector<PicnicBasketTiledBlockData> PicnicBasketBlockDataList;
  std::vector<int> CoffeeMakerCantAsTargetList, CoffeeMakerFirstTargetList;
  std::vector<int> JellyfishFirstTargetList;
  std::vector<LevelDropColorData> DropColorDataList;
  bool IsDropSameColor = false;  // the next three are in the file only when it is set
  int DropSameColorStartStep = 0, DropSameColorEndStep = 0;
  float DropSameColorProbability = 0;
  int JuiceColorLimit = 4;
  int JuiceFirstColor = 0;
  std::vector<float> ADUse_StepsSCR, PurchaseUse_StepsSCR;
  int LampPathGroupIdx = 0;
  std::vector<int> CantAsBreadTargetList;
  std::vector<BlindBlockData> BlindsBlockDataList;
  std::vector<SawmillAndRomanBlockData> SawmillList, RomanColumnList;
  std::vector<BoxingGloveBlockData> BoxingGloveBlockerDataList;
  int IvyPathGroupIdx = 0;
  std::vector<SawmillAndRomanBlockData> BreadDogList;
  int64_t WriteTimes = 0;  // with ByteCount it tells one edition of a level from another
  std::map<int, std::vector<int>> CantAsBlockerTargetDic;  // by kind of obstacle
  std::vector<GenericObstacleData> GenericObstacleDataList;
  std::vector<MapBlockData> MapBlockDataList;
  bool AllowSerializeNextLevel = false;
  NextLevel NextLevelData;
  float TotalTargetCount = 0;
  int CurLevelSquareScore = 0, CurLevelSameColorScore = 0;
  std::vector<SuitcaseTiledBlockData> SuitcaseTiledBlockDataList;
  int TopRetainedRows = 0;  // that stay when play moves on to the next board

  void Read(std::string_view bytes);  // throws DataError, and then leaves all as it was
  std::string Write();                // counts WriteTimes up
  void Reset() { *this = {}; }
  void TakeOverRules(const LevelScriptableData& first);  // those that hold for all boards of a level

  // The same in steps, for who wants to refuse a version himself.
  int DeserializeVersion(BinaryHelper& in);
  void Deserialize(BinaryHelper& in);
  void Serialize(BinaryHelper& out);

  LevelTiledData& GetTiled(int row, int col) { return GetTiled(row * maxCols + col); }
  LevelTiledData& GetTiled(int guid) { return tiledData.at(size_t(guid)); }
  const LevelTiledData& GetTiled(int row, int col) const { return GetTiled(row * maxCols + col); }
  const LevelTiledData& GetTiled(int guid) const { return tiledData.at(size_t(guid)); }
  const std::vector<int>* GetCantAsBlockerTargetList(int type) const;
  int ColorCount() const { return ColorLimitList.empty() ? colorLimit : int(ColorLimitList.size()); }

  // --- the game doesn't call these yet ---
  const LevelDropData* GetDropData(int id) const;  // null when there is none, as the next two
  const LevelDropColorData* GetDropColorData(int id) const;
  void SetColorWeight(int index, int weight);
  std::string TargetListToString() const;  // "(8,20)|(2,12)"
  // The same level, whatever number, file version and edition it has.
  static bool IsEquals(const LevelScriptableData& a, const LevelScriptableData& b);

 private:
  bool operator==(const LevelScriptableData&) const = default;
};

}  // namespace config
