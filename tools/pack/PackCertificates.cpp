#include <filesystem>
#include <set>

#include "engine/files/Files.h"
#include "pack/Roads.h"

namespace pack {

// The public ones, which this machine gets with its updates. What somebody has added to it for himself stays out.
void PackCertificates(Packing& packing) {
  const std::string folder = "/usr/share/ca-certificates/mozilla";
  std::error_code error;
  std::set<std::string> files;
  for (const auto& file : std::filesystem::directory_iterator(folder, error))
    files.insert(file.path().string());
  std::string pem;
  for (const std::string& file : files) pem += engine::Files::Read(file).value_or("") + "\n";
  if (pem.empty()) return packing.mistakes.Add(folder, 0, "it is missing, and no server could be trusted");
  packing.Add("settings/RootCertificates", pem, folder);
}

}  // namespace pack
