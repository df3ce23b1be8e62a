/*
 * Checks the helpers that turn data into bytes, texts and files: encodings, ciphers, digests,
 * number conversion, bit sets, sizes and paths. Most checks compare with a fixed result or go
 * there and back, and then feed input that has to be refused. The kind of failure differs by
 * helper: some throw standard exceptions, some FrameworkException, and the file helpers log and
 * return a value. Tests that need the disk work in a temporary folder of their own.
 */
#include <google/protobuf/duration.pb.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "core/BitsArray.h"
#include "core/Encoding.h"
#include "core/ProtobufHelper.h"
#include "core/utils/Ciphers.h"
#include "core/utils/Converter.h"
#include "core/utils/Digests.h"
#include "core/utils/FilePaths.h"
#include "engine/base/Log.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace core;

TEST(BytesTest, Base64) {
  // Lengths from none to four go through each case of padding, and the last text has a byte above
  // 127.
  for (const char* text : {"", "f", "fo", "foo", "foob", "\xFF\x01\x02"})
    EXPECT_EQ(Base64Decode(Base64Encode(text)), text);
  EXPECT_EQ(Base64Encode("fo"), "Zm8=");
  EXPECT_EQ(Base64Decode("Zm9v\nYmFy"), "foobar");
  // In turn: padding left out, padding in the middle, too much of it, a foreign character, nothing
  // but padding, and '-', which belongs to the URL alphabet.
  for (const char* text : {"Zm8", "Zm=8", "Z===", "Zm!v", "====", "Zm9v----"}) {
    EXPECT_THROW(Base64Decode(text), std::invalid_argument) << text;
  }
}

TEST(BytesTest, ProtobufRecordsTravelAsTextAndFile) {
  tests::TemporaryFolder folder;
  google::protobuf::Duration record;
  // Too large for 32 bits, so a narrowed field would show.
  record.set_seconds(1234567890123);
  std::string text = ProtobufHelper::SerializeToString(record), path = folder.Path() + "/record";
  EXPECT_EQ(ProtobufHelper::DeserializeFromString<google::protobuf::Duration>(text).seconds(), 1234567890123);
  // No bytes at all are a valid record with its defaults.
  EXPECT_EQ(ProtobufHelper::DeserializeFromString<google::protobuf::Duration>("").seconds(), 0);
  ProtobufHelper::SerializeToFile(record, path);
  EXPECT_EQ(ProtobufHelper::DeserializeFromFile<google::protobuf::Duration>(path).seconds(), 1234567890123);
  EXPECT_THROW(ProtobufHelper::DeserializeFromFile<google::protobuf::Duration>(path + "?"),
               std::runtime_error);
  try {
    // 0x08 announces field 1 as a varint, but the number itself does not follow.
    ProtobufHelper::DeserializeFromBytes<google::protobuf::Duration>("\x08");
    FAIL();
  } catch (const std::runtime_error& e) {
    EXPECT_TRUE(std::string(e.what()).starts_with("Protobuf deserialization failed: ")) << e.what();
  }
}

TEST(BytesTest, Digests) {
  EXPECT_EQ(Utility::GenerateMD5(""), "d41d8cd98f00b204e9800998ecf8427e");
  // The second argument is a key, which makes this an HMAC and not a plain hash.
  EXPECT_EQ(Utility::SHA256("what do ya want for nothing?", "Jefe"),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

TEST(BytesTest, AesGivesBackWhatItTookAndRefusesTheRest) {
  std::string key = "0123456789abcdef";
  for (size_t size = 0; size < 40; ++size) {
    std::string plain(size, 'x');
    std::string cipher = Utility::AESEncrypt(plain, key);
    // Padding is added even to a full block: 15 bytes give 16, and 16 give 32. Decryption can
    // therefore tell where the text ended.
    EXPECT_EQ(cipher.size(), (size / 16 + 1) * 16);
    EXPECT_EQ(Utility::AESDecrypt(cipher, key), plain);
  }
  std::string cipher = Utility::AESEncrypt("coins", key);
  EXPECT_THROW(Utility::AESDecrypt(cipher, "fedcba9876543210"), std::invalid_argument);
  // "coins" encrypts to 16 bytes, so without the first there are 15, which is no whole block.
  EXPECT_THROW(Utility::AESDecrypt(cipher.substr(1), key), std::invalid_argument);
  EXPECT_THROW(Utility::AESDecrypt("", key), std::invalid_argument);
  EXPECT_THROW(Utility::AESEncrypt("coins", "short"), std::invalid_argument);
}

TEST(BytesTest, XorGoesByThePlaceInTheWhole) {
  std::string zeros(6, '\0');
  // Starts at place 2 and changes three bytes. Place i takes byte i % 2 of the code, so places 2,
  // 3 and 4 take 1, 2 and 1, and XOR with zero leaves these as they are.
  EXPECT_EQ(Utility::Encryption::GetXorBytes(zeros, 2, 3, "\x01\x02"), std::string("\0\0\x01\x02\x01\0", 6));
  EXPECT_THROW(Utility::Encryption::GetQuickXorBytes(zeros, "k"), FrameworkException);
  EXPECT_THROW(Utility::Encryption::GetXorBytes(zeros, ""), FrameworkException);
}

TEST(BytesTest, NumbersAreWrittenLeastSignificantByteFirst) {
  using namespace Utility::Converter;
  // 258 is 0x0102, so 2 comes first.
  EXPECT_EQ(GetBytes(258), std::string("\x02\x01\0\0", 4));
  EXPECT_EQ(GetInt32(GetBytes(-258)), -258);
  EXPECT_TRUE(GetBoolean("\x02"));
  std::string buffer(8, '\0');
  // Eight bytes from index 1 on would need a buffer of nine.
  EXPECT_THROW(GetBytes(int64_t(1), buffer, 1), FrameworkException);
  EXPECT_THROW(GetInt64("1234567"), FrameworkException);
  EXPECT_THROW(GetPixelsFromInches(1), FrameworkException);
}

TEST(BytesTest, BitsBeyondTheWordsStayOff) {
  BitsArray bits;
  // One word holds bits 0 to 31. Setting 32 or -1 is ignored and does not make the set grow.
  bits.Set(true, 31), bits.Set(true, 32), bits.Set(true, -1);
  EXPECT_EQ(bits.Words(), std::vector<uint32_t>{0x80000000});
  EXPECT_TRUE(bits.get(31));
  EXPECT_FALSE(bits.get(32));
  bits.Copy(5);
  EXPECT_TRUE(bits.get(0) && !bits.get(1) && bits.get(2));
  // Two words with all bits on, of which 63 is the last.
  EXPECT_TRUE(BitsArray(~0u, 2).get(63));
}

TEST(BytesTest, SizesAsTexts) {
  using namespace Utility::File;
  EXPECT_EQ(GetLengthString(1023), "1023 Bytes");
  EXPECT_EQ(GetLengthString(1536), "1.50 KB");
  EXPECT_EQ(GetLengthString(1048576), "1.00 MB");
  // This form stops at GB, so 5 TB become 5 * 1024 of them, while GetByteLengthString goes on to
  // TB.
  EXPECT_EQ(GetLengthString(5ll << 40), "5120.00 GB");
  EXPECT_EQ(GetByteLengthString(1ll << 40), "1.00 TB");
  // FormatData moves to the next unit only above 1024 of the smaller one and drops the fraction,
  // and a negative size counts as 0.
  EXPECT_EQ(FormatData(-1) + FormatData(1024) + FormatData(1025) + FormatData(1048576), "0B1024B1KB1024KB");
}

TEST(BytesTest, FilesAndFolders) {
  namespace fs = std::filesystem;
  tests::TemporaryFolder folder;
  std::string root = folder.Path() + "/files";
  EXPECT_TRUE(Utility::File::CreateFile(root + "/a/b/abc.txt", "abc"));
  // CreateFile makes the missing folders and ends the text with a line break, so three letters
  // take four bytes.
  EXPECT_EQ(Utility::File::GetFileSize(root + "/a/b/abc.txt"), 4);
  EXPECT_EQ(Utility::File::Md5ByPathName(root + "/a/b/abc.txt"), Utility::GenerateMD5("abc\n"));
  EXPECT_EQ(Utility::RecurveFindAsset(root, "abc"), root + "/a/b/abc.txt");
  engine::LogCapture log;
  // With false the missing folder c is not made, so the file cannot be written. This and the
  // digest of a missing file log one line each.
  EXPECT_FALSE(Utility::File::CreateFile(root + "/c/d", "", false));
  EXPECT_EQ(Utility::File::Md5ByPathName(root + "/none"), "Error");
  EXPECT_EQ(log.Lines().size(), 2u);

  fs::create_directories(root + "/a/empty/inner");
  // False means that the root itself had to stay because of the file in it. Empty folders beside
  // that file are removed all the same.
  EXPECT_FALSE(Utility::Path::RemoveEmptyDirectory(root));
  EXPECT_FALSE(fs::exists(root + "/a/empty"));
  EXPECT_TRUE(fs::exists(root + "/a/b/abc.txt"));
  fs::remove(root + "/a/b/abc.txt");
  EXPECT_TRUE(Utility::Path::RemoveEmptyDirectory(root));

  EXPECT_EQ(Utility::Path::GetRemotePath("C:\\x\\y"), "file:///C:/x/y");
  EXPECT_EQ(Utility::Path::GetRemotePath("/data/a.txt"), "file:///data/a.txt");
  EXPECT_EQ(Utility::Path::GetRemotePath("https://x/y"), "https://x/y");
}

}  // namespace
