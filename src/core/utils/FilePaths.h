#pragma once
// The game doesn't use this yet: engine/files/Files.h keeps its files.
// Files and folders by path. What the game keeps goes through engine::Files.
#include <cstdint>
#include <string>
#include <string_view>

namespace core::Utility {

void EnsureFileExist(const std::string& path);  // with its folders; an existing one is left alone
// The first file of this name, without its extension, below a folder; empty when there is none.
std::string RecurveFindAsset(const std::string& path, std::string_view assetname);

}  // namespace core::Utility

namespace core::Utility::File {

// Makes it unless it is there, and adds a line. False, with a line in the log, when the folder is missing and
// may not be made.
bool CreateFile(const std::string& filePath, std::string_view info = {}, bool isCreateDir = true);
// "Error", with a line in the log, when it can't be read.
std::string Md5ByPathName(const std::string& pathName);
int64_t GetFileSize(const std::string& path);   // throws std::system_error
std::string BinToUtf8(std::string_view total);  // without a mark of the byte order

std::string GetLengthString(int64_t length);          // "1.50 KB", up to GB
std::string GetByteLengthString(int64_t byteLength);  // up to EB
std::string FormatData(int64_t data);                 // "3MB", cut to whole numbers

}  // namespace core::Utility::File

namespace core::Utility::Path {

std::string GetRegularPath(std::string path);  // with slashes
std::string GetRemotePath(std::string path);   // "file:///..." unless it is an address already
// Removes a folder that holds nothing but empty folders; those in it that are empty go in any case.
bool RemoveEmptyDirectory(const std::string& directoryName);

}  // namespace core::Utility::Path
