#pragma once
// The example to copy: a module with every kind of member. No feature uses it; the tests do.
#include "storage/StorageModule.h"

namespace storage {

struct TmpData : Record {
  StorageField<int> index{this, "index", 1};
};

struct OtherData : Record {
  StorageField<int> id{this, "id", 1};
  StorageList<int> idList{this, "idList", 2};
  StorageField<TmpData> tmpData{this, "tmpData", 3};
  StorageList<TmpData> tmpDataList{this, "tmpDataList", 4};
};

struct TestData : StorageModule<TestData> {
  static constexpr auto ModuleKey = "TestData";

  StorageField<int> testInt{this, "testInt", 1};
  StorageField<float> testFloat{this, "testFloat", 2};
  StorageField<bool> testBool{this, "testBool", 3};
  StorageField<std::string> testString{this, "testString", 4};
  StorageField<OtherData> otherData{this, "otherData", 5};
  StorageList<int> testIntList{this, "testIntList", 6};
  StorageList<float> testFloatList{this, "testFloatList", 7};
  StorageList<bool> testBoolList{this, "testBoolList", 8};
  StorageList<std::string> testStringList{this, "testStringList", 9};
  StorageList<OtherData> otherDataList{this, "otherDataList", 10};
  StorageDictionary<int, OtherData> otherDataById{this, "otherDataById", 0};  // stays on the device
};

}  // namespace storage
