/*
 * Checks that the members of storage modules keep their values, their stored bytes and their
 * numbers, and that listeners hear of changes. Most tests set members of the one TestData, call
 * Restart to empty memory, and read again, so that the values have to come from the database.
 * Stored looks at the raw rows instead, through a connection of its own, and ConfTestData plays
 * the cloud's side. StarsData, Order and OldData are modules of their own, which the fixture does
 * not clear, so their tests do it. The last test holds the modules' names and numbers against the
 * record files and a kept list.
 */
#include "storage/StorageModule.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "core/Encoding.h"
#include "db/Database.h"
#include "engine/base/Format.h"
#include "records/TestData.pb.h"
#include "storage/StorageManager.h"
#include "storage/TestData.h"
#include "support/Pictures.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace storage;
using Game::Proto::ConfTestData;

// TestData is one object for all tests, so the constructor drops what the test before left in it.
// The destructor disposes of the manager while the folder still exists.
struct StorageModuleTest : testing::Test {
  tests::TemporaryFolder folder;
  TestData& data = TestData::Instance();

  StorageModuleTest() { Restart(); }
  ~StorageModuleTest() override { StorageManager::Instance().Dispose(); }

  // What is in memory is forgotten, as when the program ends and starts again.
  void Restart() {
    // There is no Commit here: tests set a value, call this and expect it back, so a waiting write
    // has to outlive Clear and go out with Dispose.
    data.Clear();
    StorageManager::Instance().Dispose();
  }
  // What the table holds, in hexadecimal; empty when there is no such row.
  std::string Stored(const char* key) {
    // The second connection sees what is in the file and nothing that still waits, hence the
    // Commit.
    StorageManager::Instance().Commit();
    db::SqliteConnection file(db::GamesPath());
    // Selecting from a table that doesn't exist would be an error and not an empty result, so the
    // schema is asked first.
    db::SqliteQuery tables(file, "SELECT 1 FROM sqlite_master WHERE name = 'TestData'");
    if (!tables.Step()) return {};
    db::SqliteQuery row(file, "SELECT value FROM TestData WHERE key = ?");
    row.Bind(1, key);
    return row.Step() ? core::HexEncode(row.Blob(0)) : "";
  }
};

TEST_F(StorageModuleTest, EveryKindOfMemberComesBack) {
  data.testInt = -5;
  // 0.5 and 1.5 are exact in binary, so they can be compared with ==.
  data.testFloat = 0.5f;
  data.testBool = true;
  data.testString = "Zoë";
  data.otherData->idList.Add(7);
  data.testIntList.Add(3);
  data.testFloatList.Add(1.5f);
  // False here, and the empty string below, equal their type's default, but as items of a list
  // they must still be counted and stored.
  data.testBoolList.Add(false);
  data.testStringList.Add("");
  data.otherDataList.Add().tmpDataList.Add().index = 1;
  data.otherDataById.Add(9).id = 4;
  Restart();
  EXPECT_EQ(data.testInt, -5);
  EXPECT_EQ(data.testFloat, 0.5f);
  EXPECT_TRUE(data.testBool);
  EXPECT_EQ(data.testString, "Zoë");
  EXPECT_EQ(data.otherData->idList[0], 7);
  EXPECT_EQ(data.testIntList.List(), std::vector{3});
  EXPECT_EQ(data.testFloatList.List(), std::vector{1.5f});
  EXPECT_EQ(data.testBoolList.List(), std::vector{false});
  EXPECT_EQ(data.testStringList.List(), std::vector<std::string>{""});
  EXPECT_EQ(data.otherDataById[9].id, 4);

  // However deep, and of a record that was loaded: the member that holds it is stored.
  data.otherDataList[0].tmpDataList[0].index = 2;
  Restart();
  EXPECT_EQ(data.otherDataList[0].tmpDataList[0].index, 2);
}

TEST_F(StorageModuleTest, StoredBytesKeepTheirForm) {
  // Players have rows like these: a change here loses what they stored.
  data.testInt = 5;
  data.testBool = true;
  data.testString = "a";
  data.testIntList.Add(-1);
  data.testIntList.Add(0);
  data.otherData->id = 1;
  data.otherData->tmpData->index = 2;
  data.otherDataById.Add(3).id = 4;
  // The first byte tells the type, here 1 for int, and the 5 follows in four bytes, lowest first.
  EXPECT_EQ(Stored("testInt"), "0105000000");
  EXPECT_EQ(Stored("testBool"), "0401");
  EXPECT_EQ(Stored("testString"), "0561");
  // After the type byte 09 come protobuf fields. Each item has its own key 08; -1 takes ten bytes,
  // and the 0 is written too, or the list would come back shorter.
  EXPECT_EQ(Stored("testIntList"), "0908ffffffffffffffffff010800");
  EXPECT_EQ(Stored("otherData"), "0908011a020802");
  // One pair of 8 bytes: 08 03 is the key 3, then 12 04 opens the record of 4 bytes, with id 4 as
  // 08 04. The last 1a 00 is its nested record, written though it is empty.
  EXPECT_EQ(Stored("otherDataById"),
            "090a08080312040804"
            "1a00");
}

// A field enters its record while it is constructed, so a clash shows as soon as the record is
// made. SameName has two different numbers, so that the name alone is to blame.
TEST_F(StorageModuleTest, TwoMembersNeverShareTheirPlace) {
  struct SameNumber : Record {
    StorageField<int> coins{this, "coins", 1}, lives{this, "lives", 1};
  };
  struct SameName : Record {
    StorageField<int> coins{this, "coins", 1}, lives{this, "coins", 2};
  };
  EXPECT_THROW(SameNumber(), std::logic_error);
  EXPECT_THROW(SameName(), std::logic_error);
}

TEST_F(StorageModuleTest, ReadingNeverWrites) {
  // The arrow of otherData serves reading and writing alike, so reaching through it must not count
  // as a change; assigning to a member inside does.
  EXPECT_EQ(data.testInt + data.otherData->id + data.otherDataList.Count(), 0);
  ConfTestData record;
  data.Apply2Server(record);
  StorageManager::Instance().Commit();
  EXPECT_EQ(Stored("otherData"), "");
}

TEST_F(StorageModuleTest, AValueOfAnotherTypeReadsAsTheDefaultUntilItIsWritten) {
  data.testString = "text";
  StorageManager::Instance().Commit();
  // The row of a string now stands under the name of an int. Its type byte is 5 where testInt
  // expects 1.
  db::SqliteConnection(db::GamesPath()).Execute("UPDATE TestData SET key = 'testInt'");
  Restart();
  EXPECT_EQ(data.testInt, 0);
  data.testInt = 1;
  Restart();
  EXPECT_EQ(data.testInt, 1);
}

TEST_F(StorageModuleTest, FieldsOfANewerVersionStayInTheirRecord) {
  data.otherData->id = 1;
  StorageManager::Instance().Commit();
  // Behind the id 1 stands field 15 with the text "a", which OtherData doesn't know. Writing the
  // id again must carry those three bytes along, and they end up last.
  db::SqliteConnection(db::GamesPath())
      .Execute("UPDATE TestData SET value = x'0908017a0161' WHERE key = 'otherData'");
  Restart();
  data.otherData->id = 2;
  EXPECT_EQ(Stored("otherData"), "0908021a007a0161");
}

TEST_F(StorageModuleTest, TravelsToTheCloudAndBack) {
  data.testInt = 3;
  data.otherData->id = 8;
  data.otherDataList.Add().tmpData->index = 5;
  ConfTestData record;
  // The record's lists are replaced and not added to, so this 99 must be gone afterwards.
  record.add_testintlist(99);  // from an earlier upload
  data.Apply2Server(record);
  EXPECT_EQ(record.testint(), 3);
  EXPECT_TRUE(record.has_testfloat()) << "zeros are sent too";
  EXPECT_EQ(record.testintlist_size(), 0);
  EXPECT_EQ(record.otherdata().id(), 8);
  EXPECT_EQ(record.otherdatalist(0).tmpdata().index(), 5);
  Restart();
  ConfTestData afterStart;
  // Restart emptied the members, so Apply2Server has to load them itself; otherwise it would send
  // zeros over the player's values.
  data.Apply2Server(afterStart);  // before anybody has asked for a value
  EXPECT_EQ(afterStart.SerializeAsString(), record.SerializeAsString());

  record.clear_testint();
  record.clear_otherdata();
  record.add_teststringlist("from afar");
  data.testStringList.Add("here");
  // The Restart that follows shows that what came from the cloud was stored as well, and not just
  // put into memory.
  data.Apply2Client(record);
  Restart();
  EXPECT_EQ(data.testInt, 0) << "what the record lacks becomes zero";
  EXPECT_EQ(data.otherData->id, 8) << "but a nested record stays";
  EXPECT_EQ(data.testStringList.List(), std::vector<std::string>{"from afar"});
  EXPECT_EQ(data.otherDataList[0].tmpData->index, 5);
}

// Writes down what it hears.
struct ListListener {
  std::string heard;
  // Must be set before OnList is attached, since that asks it for the count.
  StorageList<int>* list = nullptr;
  void OnList(ObservableListChangeType change, int index, int item) {
    // The letter is picked by the enum's numeric value, so a new order of its values changes the
    // expected texts. The count in brackets shows that listeners are called after the change is
    // made.
    heard += "ARCM"[int(change)] + std::to_string(index) + ":" + std::to_string(item) + "(" +
             std::to_string(list->Count()) + ") ";
  }
  void OnPair(ObservableDictionaryChangeType change, int key, std::shared_ptr<OtherData> value) {
    heard +=
        "ARM"[int(change)] + std::to_string(key) + ":" + std::to_string(value ? int(value->id) : -1) + " ";
  }
  void OnValue(int value) { heard += std::to_string(value) + " "; }
};

TEST_F(StorageModuleTest, ListenersHearOfEveryChange) {
  ListListener listener;
  listener.list = &data.testIntList;
  data.testInt.OnValueChanged.Add(engine::On<&ListListener::OnValue>(&listener));
  data.testInt = 4;
  data.testInt = 4;
  EXPECT_EQ(std::exchange(listener.heard, ""), "4 4 ") << "of an equal value too";

  data.testIntList.OnListItemChanged.Add(engine::On<&ListListener::OnList>(&listener));
  data.testIntList.Clear();
  data.testIntList.Add(5);
  data.testIntList.Insert(0, 6);
  data.testIntList.Set(1, 7);
  EXPECT_TRUE(data.testIntList.Remove(6));
  EXPECT_FALSE(data.testIntList.Remove(6));
  data.testIntList.Clear();
  // Clearing an empty list and removing a missing item are silent. Set is heard as two changes,
  // the old value going (R1:5) and the new one coming (A1:7), both with the count at 2. Clear is
  // one change without an item, hence -1 and 0.
  EXPECT_EQ(std::exchange(listener.heard, ""), "A0:5(1) A0:6(2) R1:5(2) A1:7(2) R0:6(1) C-1:0(0) ");
  EXPECT_THROW(data.testIntList[0], std::out_of_range);

  data.otherDataById.OnDictionaryItemChanged.Add(engine::On<&ListListener::OnPair>(&listener));
  data.otherDataById.Add(1).id = 2;
  EXPECT_THROW(data.otherDataById.Add(1), std::invalid_argument);
  EXPECT_FALSE(data.otherDataById.TryAdd(1, nullptr));
  data.otherDataById.Set(1, std::make_shared<OtherData>());
  data.otherDataById.Clear();
  // Add is heard before the id is set, so it says 0. The assignment of 2 inside the record is the
  // M, which names no pair: key 0 and a null value, written as -1. The refused Add and TryAdd are
  // silent, and Clear removes pair by pair.
  EXPECT_EQ(listener.heard, "A1:0 M0:-1 R1:2 A1:0 R1:0 ");
  // The listener dies with this test but TestData doesn't, so a later change would call an object
  // that is gone.
  data.testInt.OnValueChanged.RemoveAll();
  data.testIntList.OnListItemChanged.RemoveAll();
  data.otherDataById.OnDictionaryItemChanged.RemoveAll();
}

TEST_F(StorageModuleTest, ARecordTakenOutOfItsListNoLongerChangesIt) {
  auto record = std::make_shared<OtherData>();
  data.otherDataList.Add(record);
  data.otherDataList.Clear();
  // The list has let go of the record by now, so the change of id below has to mark otherData for
  // writing and not the list.
  data.otherData = record;  // its holder is another now
  record->id = 6;
  Restart();
  EXPECT_EQ(data.otherData->id, 6);
  EXPECT_EQ(data.otherDataList.Count(), 0);
  // After Restart otherData holds a new object read from the database, so this one changes nothing
  // there.
  record->id = 7;  // its holder forgot it
  EXPECT_EQ(data.otherData->id, 6);
}

struct StarsData : StorageModule<StarsData> {
  static constexpr auto ModuleKey = "StarsData";
  StorageDictionary<int, int> stars{this, "stars", 1};
  void OnPair(ObservableDictionaryChangeType change, int level, int count) {
    heard += "ARM"[int(change)] + std::to_string(level) + ":" + std::to_string(count) + " ";
  }
  // A plain member, not entered in the module, so it is neither stored nor sent.
  std::string heard;
};

TEST_F(StorageModuleTest, ListenersHearWhatTheCloudReplaced) {
  auto& data = StarsData::Instance();
  data.stars.Set(1, 3);
  std::string fromAfar;
  data.Encode(fromAfar, Form::Cloud);
  data.stars.Clear();
  data.stars.Set(2, 1);
  data.stars.OnDictionaryItemChanged.Add(engine::On<&StarsData::OnPair>(&data));
  data.Decode(fromAfar, Form::Cloud);
  // The pair that was here (2:1) is heard leaving before the one from the cloud (1:3) arrives.
  EXPECT_EQ(data.heard, "R2:1 A1:3 ");
  EXPECT_EQ(data.stars.Count(), 1);
  data.stars.OnDictionaryItemChanged.RemoveAll();
  data.Clear();
}

// An unlucky name, and a record whose member stays on the device.
struct Order : StorageModule<Order> {
  // ORDER is a keyword in SQL, so statements with this table's name work if they quote it.
  static constexpr auto ModuleKey = "Order";
  struct Line : Record {
    // The number 0 keeps a member from travelling. It is stored all the same.
    StorageField<int> id{this, "id", 1}, seen{this, "seen", 0};
  };
  StorageField<Line> first{this, "first", 1};
};

TEST_F(StorageModuleTest, MembersOfRecordsThatDontTravelAreStored) {
  auto& order = Order::Instance();
  order.first->id = 1;
  order.first->seen = 2;
  std::string forTheCloud;
  order.Encode(forTheCloud, Form::Cloud);
  // Field 1 with two bytes, in which the id is 1. There is no type byte in front, unlike in the
  // table, and no trace of seen.
  EXPECT_EQ(core::HexEncode(forTheCloud), "0a020801");
  // Restart clears TestData alone, so this module's memory has to be emptied here for the values
  // to be read again.
  order.Clear();
  Restart();
  EXPECT_EQ(order.first->id, 1);
  EXPECT_EQ(order.first->seen, 2);
  order.Clear();
}

TEST_F(StorageModuleTest, AClearedDictionaryStaysEmptyWhoeverWritesMeanwhile) {
  struct Writer {
    // Commits in the middle of the Clear that calls it. If the pair still counted as stored at
    // that moment, it would be back after the restart.
    void OnPair(ObservableDictionaryChangeType, int, int) { StorageManager::Instance().Commit(); }
  } writer;
  auto& data = StarsData::Instance();
  data.stars.Set(1, 3);
  data.stars.OnDictionaryItemChanged.Add(engine::On<&Writer::OnPair>(&writer));
  data.stars.Clear();
  data.stars.OnDictionaryItemChanged.RemoveAll();
  data.Clear();
  Restart();
  EXPECT_EQ(data.stars.Count(), 0);
  data.Clear();
}

struct OldData : StorageModule<OldData> {
  static constexpr auto ModuleKey = "OldData";
  // The last argument is the value read while nothing is stored.
  StorageField<int> score{this, "score", 1, 3};
  StorageList<int> list{this, "list", 2};
  void TryUpgrade2Proto() override { UpgradeTextTable(); }
};

TEST_F(StorageModuleTest, AnOlderLayoutMovesOverWhole) {
  StorageManager::Instance().Dispose();
  // The row 'gone' belongs to no member of OldData and must not stop the others from moving; score
  // has no row at all.
  db::SqliteConnection(db::GamesPath())
      .Execute(
          "CREATE TABLE OldData (id INTEGER PRIMARY KEY, key TEXT UNIQUE, value TEXT);"
          "INSERT INTO OldData (key, value) VALUES ('list', 'WzEsMl0='), ('gone', 'MQ==')");
  auto& old = OldData::Instance();
  EXPECT_EQ(old.list.List(), (std::vector{1, 2}));
  EXPECT_EQ(old.score, 3) << "nothing stored: the declared start";
  old.Clear();
  StorageManager::Instance().Dispose();
  // Read a second time, now from what the move wrote.
  EXPECT_EQ(old.list.Count(), 2);
  // A stored 0 is not the same as nothing stored: it must come back as 0 and not as the declared
  // 3. ClearAll takes the row away, and the 3 returns.
  old.score = 0;
  old.Clear();
  EXPECT_EQ(old.score, 0);
  old.Clear();
  StorageModuleExtension::ClearAll(old);
  EXPECT_EQ(old.score, 3);
}

TEST_F(StorageModuleTest, ValuesInThePreferencesOutliveTheDatabase) {
  StorageModuleExtension::SetByPlayerPrefs(data, "claim", "[1]");
  StorageModuleExtension::SetByPlayerPrefs(data, "seen", true);
  StorageManager::Instance().Dispose();
  engine::Preferences::Reload();
  EXPECT_EQ(StorageModuleExtension::GetByPlayerPrefs(data, "claim", ""), "[1]");
  EXPECT_TRUE(StorageModuleExtension::GetByPlayerPrefs(data, "seen", false));
  // Each name is kept with the module's key in front, "claim" as "TestData_claim", and the
  // module's list of these names is stored beside the values.
  EXPECT_EQ(core::Base64Decode(engine::Preferences::GetString("TestData___ModuleKeys___")),
            R"(["TestData_claim","TestData_seen"])");
}

// The last one: it makes the modules of all others. A number stands in the module's record in src/records or, from 200 on
// and where there is none, in a list beside this file.
TEST_F(StorageModuleTest, NamesAndNumbersStayForEver) {
  std::string records;
  for (const auto& file : std::filesystem::directory_iterator(tests::SourceFolder() / "src/records")) {
    if (file.path().extension() == ".proto") records += *engine::Files::Read(file.path().string());
  }
  const std::string kept = (tests::SourceFolder() / "tests/storage/numbers.txt").string();
  std::set<std::tuple<std::string, int, std::string>> listed, fresh;
  std::istringstream lines(engine::Files::Read(kept).value_or(""));
  for (auto [module, number, name] = std::tuple(std::string(), 0, std::string());
       lines >> module >> number >> name;)
    listed.emplace(module, number, name);

  for (IStorageModule* module : IStorageModule::All()) {
    const std::string key = module->GetModuleKey();
    // The record ends at the first brace that starts a line, so the indented braces of nested
    // messages don't cut it short.
    const size_t start = records.find("message Conf" + key + " {");
    const std::string record =
        start == std::string::npos ? "" : records.substr(start, records.find("\n}", start) - start);
    for (const MemberBase* member : module->Members()) {
      if (member->tag == 0) continue;
      const auto whose =
          engine::Format("{} {} {}: where {} is declared, ", key, member->tag, member->name, key);
      if (!record.empty() && member->tag < 200) {
        // The space in front of the name keeps a longer name with the same ending from matching.
        EXPECT_TRUE(record.find(engine::Format(" {} = {};", member->name, member->tag)) != std::string::npos)
            << whose << "give it the number of its record in src/records, or one from 200 on";
        continue;
      }
      if (!module->CloudRecord()) continue;  // their names tell them apart
      // A clash is the same number or the same name, but not both. With 1 "id" listed, 1 "count"
      // clashes and so does 2 "id", while 1 "id" is known already and 2 "seen" is new.
      const auto taken = std::ranges::find_if(listed, [&](const auto& line) {
        const auto& [otherKey, number, name] = line;
        return otherKey == key && (number == member->tag) != (name == member->name);
      });
      if (taken == listed.end()) {
        if (!listed.contains({key, member->tag, member->name})) fresh.emplace(key, member->tag, member->name);
      } else {
        ADD_FAILURE() << whose << "mend this: players have " << std::get<2>(*taken) << " as "
                      << std::get<1>(*taken);
      }
    }
  }
  if (fresh.empty()) return;
  // The new list is written beside the running program and the source stays untouched. The test
  // fails until somebody copies it over with the command in the message.
  const auto written = std::filesystem::read_symlink("/proc/self/exe").replace_filename("numbers.txt");
  std::ofstream file(written);
  // A copy is merged, because merge moves the entries out of its source and the message below
  // still needs fresh.
  listed.merge(std::set(fresh));
  for (const auto& [key, number, name] : listed) file << key << ' ' << number << ' ' << name << '\n';
  ADD_FAILURE() << fresh.size() << " new, as " << std::get<2>(*fresh.begin()) << ": cp " << written.string()
                << ' ' << kept;
}

}  // namespace
