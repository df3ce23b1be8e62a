// The bytes of a level file. One description of each record serves the reader and the writer: its members in
// the order of the file, and from which version on they are there.
#include <cmath>
#include <type_traits>

#include "config/BinaryHelper.h"
#include "config/level/LevelScriptableData.h"
#include "engine/base/Format.h"

namespace config {
namespace {

// Each board that is read ends up with exactly this many cells, however few its file holds.
constexpr size_t kMostCells = LevelScriptableData::MAX_COL * LevelScriptableData::MAX_ROW;

// A record has a Transfer below, or its FIELDS are its file; the rest are plain values and lists.
template <class File, class T>
void TransferOne(File& file, T& value) {
  // Transfer is tried first because some records, such as the picnic basket and the suitcase, have
  // FIELDS too but need version checks or limits in the file. The overloads further down are found
  // through the namespace of File when the template is instantiated.
  if constexpr (requires { Transfer(file, value); }) {
    Transfer(file, value);
  } else if constexpr (requires { T::Fields(value, [](std::string_view, auto&) {}); }) {
    T::Fields(value, [&](std::string_view, auto& member) { TransferOne(file, member); });
  } else {
    file.Value(value);
  }
}

// Fills members from the bytes in the order in which they are passed. Where Since is false the
// bytes are not there, and the member keeps the value it had, which is its default in a fresh
// level.
class Reader {
 public:
  static constexpr bool IsReader = true;
  const int depth;  // 0 for a level's first board, 1 for the next

  Reader(BinaryHelper& in, int version, int depth) : depth(depth), m_in(in), m_version(version) {}
  bool Since(int version) const { return m_version >= version; }
  // The fold over the comma runs from left to right, so the order of the arguments is the order in
  // the file.
  template <class... T>
  void operator()(T&... members) {
    (TransferOne(*this, members), ...);
  }

  void Value(bool& value) { value = m_in.ReadBool(); }
  void Value(uint8_t& value) { value = m_in.ReadByte(); }
  void Value(int8_t& value) { value = int8_t(m_in.ReadShort()); }  // takes two bytes
  void Value(int16_t& value) { value = m_in.ReadShort(); }
  void Value(int32_t& value) { value = m_in.ReadInt(); }
  void Value(int64_t& value) { value = m_in.ReadLong(); }
  void Value(float& value) { value = m_in.ReadFloat(); }
  void Value(std::string& value) { value = m_in.ReadString(); }
  // An enum takes four bytes, whatever its own type.
  template <class T>
  requires std::is_enum_v<T>
  void Value(T& value) { value = T(m_in.ReadInt()); }
  template <class T>
  void Value(std::vector<T>& list) {
    list.clear();
    // Each element goes back through TransferOne, so lists of records and lists of plain numbers
    // share this code.
    for (size_t left = m_in.ReadCount(kLeastElement); left > 0; --left) (*this)(list.emplace_back());
  }
  template <class T>
  void Value(std::optional<T>& record) {
    record.reset();
    // A flag comes before the record; when it is false, nothing follows and the member stays
    // empty.
    if (m_in.ReadBool()) (*this)(record.emplace());
  }
  void Value(std::map<int, std::vector<int>>& lists) {
    lists.clear();
    // An entry holds at least a key and the count of its list, hence twice the least size.
    for (size_t left = m_in.ReadCount(2 * kLeastElement); left > 0; --left) {
      int key = m_in.ReadInt();
      // Without this check a second list under the same key would overwrite the first, as Value
      // clears what it fills.
      if (lists.contains(key)) throw DataError(engine::Format("the list {} stands twice", key));
      Value(lists[key]);
    }
  }
  void Nested(LevelScriptableData& level);

 private:
  static constexpr size_t kLeastElement = 4;  // bytes
  BinaryHelper& m_in;
  int m_version;
};

// The mirror of Reader: each Value here must put out the bytes that the one there takes in. A
// change to one needs the same change to the other.
class Writer {
 public:
  static constexpr bool IsReader = false;
  const int depth;

  Writer(BinaryHelper& out, int depth) : depth(depth), m_out(out) {}
  // Writing is done in the newest layout only, which is why Nested puts VERSION in front.
  bool Since(int) const { return true; }
  template <class... T>
  void operator()(T&... members) {
    (TransferOne(*this, members), ...);
  }

  template <class T>
  void Value(T& value) {
    if constexpr (std::is_enum_v<T>) {
      m_out.Write(int32_t(value));
    } else if constexpr (std::is_same_v<T, int8_t>) {
      // Two bytes, as Reader takes for this type.
      m_out.Write(int16_t(value));
    } else {
      m_out.Write(value);
    }
  }
  template <class T>
  void Value(std::vector<T>& list) {
    m_out.WriteCount(list.size());
    for (T& item : list) (*this)(item);
  }
  template <class T>
  void Value(std::optional<T>& record) {
    m_out.Write(record.has_value());
    if (record) (*this)(*record);
  }
  void Value(std::map<int, std::vector<int>>& lists) {
    m_out.WriteCount(lists.size());
    for (auto& [key, list] : lists) {
      m_out.Write(int32_t(key));
      Value(list);
    }
  }
  void Nested(LevelScriptableData& level);

 private:
  BinaryHelper& m_out;
};

// --- cells ---

template <class File>
void Transfer(File& file, LevelBlockData& block) {
  // The id has to come first, since it tells the reader whether a colour follows.
  file(block.id);
  if (LevelBlockData::HasColorInFile(block.id)) file(block.color);
}

template <class File>
void Transfer(File& file, LevelConveyerData& belt) {
  file(belt.id, belt.nextTiledGUID, belt.flowDirection, belt.isStartNote, belt.isEndNote, belt.isCornerNote);
  file(belt.editerDirectionAngle, belt.angle, belt.doorAngle);
  file(belt.scale_X, belt.scale_Y, belt.blockerMoveDirection, belt.animationName);
}

template <class File>
void Transfer(File& file, LevelMoveDirectionData& way) {
  file(way.groupId, way.sortNumber, way.preTiledGUID, way.nextTiledGUID);
  // Files before version 6 end the record here, so the order keeps its default.
  if (file.Since(6)) file(way.moveOrder);
}

template <class File>
void Transfer(File& file, LevelTiledData& cell) {
  file(cell.type, cell.direction, cell.blockDataList, cell.borderDataList, cell.recylceList);
  // The flags and numbers of the portals stand crosswise: the entry flag is followed by
  // teleportOut, the exit flag by teleportIn.
  file(cell.IsEnterPoint, cell.IsTeleportIn, cell.teleportOut, cell.IsTeleportOut, cell.teleportIn);
  file(cell.conveyerData, cell.moveDirectionData);
  // The versions rise down the list, and new members belong at the end under a new version. A file
  // of version 13 has ribbons, ice cream path and mint, and its cell ends before CreamIdx; a
  // member put in earlier would shift all that follows it.
  if (file.Since(3)) file(cell.ribbonsData);
  if (file.Since(5)) file(cell.iceCreamPathData);
  if (file.Since(13)) file(cell.mintData);
  if (file.Since(14)) file(cell.CreamIdx);
  if (file.Since(23)) file(cell.lampPathData);
  if (file.Since(24)) file(cell.specialDropList);
  if (file.Since(29)) file(cell.ivyPathData);
  if (file.Since(35)) file(cell.candiesPathData);
  if (file.Since(38)) file(cell.ufoPathData);
  if (file.Since(41)) file(cell.waterMirrorData);
  if (file.Since(46)) file(cell.cowMachinePathData);
}

// --- records ---

template <class File>
void Transfer(File& file, LevelDropData& drop) {
  file(drop.id, drop.type, drop.genMax, drop.allowMax, drop.allowMin, drop.spawn, drop.onceCount);
  file(drop.enterlst);
  if (file.Since(18)) file(drop.limit, drop.start, drop.end);
}

template <class File>
void Transfer(File& file, LevelDropColorData& drop) {
  // This changes the level in memory as well: {0, 3, 5} becomes {3, 5} there and in the file.
  if constexpr (!File::IsReader) std::erase(drop.colorlst, 0);  // no colour
  file(drop.id, drop.colorlst, drop.enterlst);
}

template <class File>
void Transfer(File& file, PicnicBasketTiledBlockData& basket) {
  file(basket.BlockId, basket.Num, basket.Row, basket.Col);
  // Older baskets keep 0 for both.
  if (file.Since(22)) file(basket.TiledGuid, basket.Index);
}

template <class File>
void Transfer(File& file, SuitcaseTiledBlockData& suitcase) {
  file(suitcase.Index, suitcase.TiledGuid, suitcase.LayerCount, suitcase.Row, suitcase.Col);
  file(suitcase.CollectDataList);
  if constexpr (File::IsReader) {
    // Must come before the resize, which would silently drop the surplus layers. A file with two
    // layers passes and gets three more with the defaults, colour 8 and number 3.
    if (suitcase.CollectDataList.size() > SuitcaseTiledBlockData::MaxLayers) {
      throw DataError("a suitcase has too many layers");
    }
    suitcase.CollectDataList.resize(SuitcaseTiledBlockData::MaxLayers);
  }
}

// --- the level ---

void CheckBoard(const LevelScriptableData& level) {
  // The size must be from 1 to the most allowed, and the part in use from 0 to the size. With a
  // most of 9, a size of 9 with 7 in use fits; 10 in use does not.
  auto fits = [](int real, int size, int most) {
    return size >= 1 && size <= most && real >= 0 && real <= size;
  };
  if (!fits(level.realCols, level.maxCols, LevelScriptableData::MAX_COL) ||
      !fits(level.realRows, level.maxRows, LevelScriptableData::MAX_ROW)) {
    throw DataError(engine::Format("a board of {} x {} cells, {} x {} in use", level.maxCols, level.maxRows,
                                   level.realCols, level.realRows));
  }
}

template <class File>
void TransferCells(File& file, LevelScriptableData& level) {
  if constexpr (File::IsReader) level.tiledData.reserve(kMostCells);
  file(level.tiledData);
  if constexpr (File::IsReader) {
    // Checked before resize, which would otherwise cut a longer list without a word. A shorter one
    // is filled up with default cells.
    if (level.tiledData.size() > kMostCells) throw DataError("a board has too many cells");
    level.tiledData.resize(kMostCells);
  }
}

template <class File>
void TransferNextLevel(File& file, LevelScriptableData& level) {
  // With a MAX_BOARDS of 2, depth 0 could have a next board and depth 1 could not. The writer then
  // leaves a deeper board out, while the reader throws if the file claims one.
  bool isAllowed = file.depth + 1 < LevelScriptableData::MAX_BOARDS;
  bool hasNext = isAllowed && level.AllowSerializeNextLevel && level.NextLevelData;
  // The writer puts out the flag worked out above; the reader replaces it with the one in the
  // file, so the lines below serve both.
  file(hasNext);
  if constexpr (File::IsReader) {
    level.AllowSerializeNextLevel = hasNext;
    if (hasNext && !isAllowed) throw DataError("a level has too many boards");
    // The board must exist before it is dereferenced below.
    if (hasNext) level.NextLevelData.Make();
  }
  if (hasNext) file.Nested(*level.NextLevelData);
}

template <class File>
void Transfer(File& file, LevelScriptableData& level) {
  file(level.customizeItemAction, level.levelNum, level.limitType, level.limit, level.colorLimit,
       level.stars);
  file(level.randomSeed, level.maxCols, level.maxRows, level.realCols, level.realRows);
  // Refuses impossible sizes before any cells are read.
  if constexpr (File::IsReader) CheckBoard(level);
  file(level.boostEffectiveStep, level.checkFalling, level.targetList, level.dropDataList);
  TransferCells(file, level);
  file(level.conveyerList, level.moveDirectionList, level.squareTargetList, level.SplitList);
  file(level.CantAsGreedyTargetList, level.ColorLimitList);
  if (file.Since(1)) file(level.CantAsBubbleTargetList);
  if (file.Since(2)) file(level.difficulty);
  if (file.Since(3)) file(level.RibbionsKeyList);
  if (file.Since(4))
    file(level.IsCheckEasy, level.EasyLevelFailTimes, level.EasyLevelBeginStep, level.ColorWeight);
  if (file.Since(5)) file(level.IceCreamPathKeyList);
  if (file.Since(6)) file(level.BeginMoveDirectionOrder);
  if (file.Since(7)) file(level.MagicBatWeight);
  if (file.Since(9)) file(level.LevelType);
  if (file.Since(10))
    file(level.GiftBoxPageDataList, level.CantAsGiftBoxTargetList, level.GiftBoxFirstTargetList);
  if (file.Since(11)) {
    file(level.BossId, level.BossHp, level.CombatLoseHp, level.CombatBlockCount);
    file(level.GirlNeedBolcker, level.GirlNeedCount, level.GirlAttack);
    file(level.CombatBlockFirstLst, level.BossFirstCombatLst);
  }
  if (file.Since(12)) file(level.FlippedTiledGuids, level.FlippedTiledDatas);
  if (file.Since(13)) file(level.MintList);
  if (file.Since(14)) file(level.CreamMachineTileds);
  if (file.Since(15)) file(level.PicnicBasketBlockDataList);
  if (file.Since(16)) file(level.CoffeeMakerCantAsTargetList, level.CoffeeMakerFirstTargetList);
  if (file.Since(17)) file(level.JellyfishFirstTargetList);
  if (file.Since(18)) file(level.DropColorDataList);
  if (file.Since(19)) file(level.IsDropSameColor);
  // Depends on the flag's value, not the version: the three numbers are in the file only when it
  // is set, so the flag has to be transferred before them.
  if (level.IsDropSameColor) {
    file(level.DropSameColorStartStep, level.DropSameColorEndStep, level.DropSameColorProbability);
  }
  if (file.Since(20)) file(level.JuiceColorLimit, level.JuiceFirstColor);
  if (file.Since(21)) file(level.ADUse_StepsSCR, level.PurchaseUse_StepsSCR);
  if (file.Since(23)) file(level.LampPathGroupIdx);
  if (file.Since(25)) file(level.CantAsBreadTargetList);
  if (file.Since(26)) file(level.BlindsBlockDataList);
  if (file.Since(27)) file(level.SawmillList, level.RomanColumnList);
  if (file.Since(28)) file(level.BoxingGloveBlockerDataList);
  if (file.Since(29)) file(level.IvyPathGroupIdx);
  if (file.Since(34)) file(level.BreadDogList);
  // Each save counts, and in the level itself, so writing twice gives different bytes. The sum is
  // done unsigned because signed overflow is undefined; the highest value is followed by the
  // lowest.
  if constexpr (!File::IsReader) level.WriteTimes = int64_t(uint64_t(level.WriteTimes) + 1);  // may wrap
  if (file.Since(36)) file(level.WriteTimes);
  if (file.Since(37)) file(level.CantAsBlockerTargetDic);
  if (file.Since(39)) file(level.GenericObstacleDataList);
  if (file.Since(40)) file(level.MapBlockDataList);
  // The next board lies in the middle of this one's record. The members after it belong to the
  // outer board again and follow the outer version.
  if (file.Since(42)) TransferNextLevel(file, level);
  if (file.Since(43)) file(level.TotalTargetCount);
  if (file.Since(44)) file(level.CurLevelSquareScore, level.CurLevelSameColorScore);
  if (file.Since(45)) file(level.SuitcaseTiledBlockDataList);
  if (file.Since(47)) file(level.TopRetainedRows);
}

// Refuses only negative numbers. Whether the version is too new is left to CheckVersion, so
// DeserializeVersion can report one that cannot be read.
int ReadVersion(BinaryHelper& in) {
  int version = in.ReadInt();
  if (version < 0) throw DataError("this is no level file");
  return version;
}

void CheckVersion(int version) {
  if (version > LevelScriptableData::VERSION) {
    throw DataError(engine::Format("a level file of version {}; up to {} can be read", version,
                                   LevelScriptableData::VERSION));
  }
}

// A nested board carries its own version, and a reader of its own keeps that apart from the outer
// one.
void Reader::Nested(LevelScriptableData& level) {
  level.MyVersion = ReadVersion(m_in);
  CheckVersion(level.MyVersion);
  Reader next(m_in, level.MyVersion, depth + 1);
  Transfer(next, level);
}

void Writer::Nested(LevelScriptableData& level) {
  m_out.Write(int32_t(LevelScriptableData::VERSION));
  Writer next(m_out, depth + 1);
  Transfer(next, level);
}

// Apart, so that a faulty file changes nothing.
LevelScriptableData ReadLevel(BinaryHelper& in, int version) {
  CheckVersion(version);
  LevelScriptableData level{.tiledData = {}};  // its cells come with the file
  level.MyVersion = version;
  Reader reader(in, version, 0);
  Transfer(reader, level);
  return level;
}

}  // namespace

// Has to be called before Deserialize, which takes the version from MyVersion and not from the
// bytes.
int LevelScriptableData::DeserializeVersion(BinaryHelper& in) { return MyVersion = ReadVersion(in); }

void LevelScriptableData::Deserialize(BinaryHelper& in) {
  LevelScriptableData level = ReadLevel(in, MyVersion);
  // The fresh level knows nothing of the byte count, so the present one is carried over.
  level.ByteCount = ByteCount;
  *this = std::move(level);
}

void LevelScriptableData::Serialize(BinaryHelper& out) {
  // Starts at -1 because Nested adds one, which gives the first board depth 0. Nested also writes
  // the version, so the result can be given to Read.
  Writer first(out, -1);
  first.Nested(*this);
}

void LevelScriptableData::Read(std::string_view bytes) {
  BinaryHelper in(bytes);
  const int version = ReadVersion(in);
  // Should this throw, the assignment below is not reached and the level stays as it was.
  LevelScriptableData level = ReadLevel(in, version);
  level.ByteCount = int(bytes.size());
  *this = std::move(level);
}

std::string LevelScriptableData::Write() {
  BinaryHelper out;
  Serialize(out);
  return out.GetBytes();
}

// Every member but those of one file or one edition; a new member is compared without a word here.
bool LevelScriptableData::IsEquals(const LevelScriptableData& a, const LevelScriptableData& b) {
  // Totals of 10 and 10.005 count as equal, 10 and 10.02 do not. The total is then copied over
  // below, so that the exact comparison does not undo this tolerance.
  if (std::abs(a.TotalTargetCount - b.TotalTargetCount) > 0.01f) return false;
  // The members to be ignored are overwritten in a copy, so neither argument changes.
  LevelScriptableData same = a;
  same.ByteCount = b.ByteCount;
  same.MyVersion = b.MyVersion;
  same.levelNum = b.levelNum;
  same.WriteTimes = b.WriteTimes;
  same.TotalTargetCount = b.TotalTargetCount;
  return same == b;
}

}  // namespace config
