#pragma once

#include <string>
#include <vector>

/// The addresses of version files and bundles on the content servers. The platform names the servers. The build's own
/// "local" ones are used when those fail.
class ZoUpdateAddressUtil
{
public:
    /// The address of a version file. With `useDefaultDir` it is in the folder "_default", whichever folder the
    /// settings have chosen.
    static std::string GetVersionFileURL(const std::string& versionFileName, bool useLocalAddress, bool useDefaultDir);
    static std::vector<std::string> GetVersionFileAllURL(const std::string& versionFileName);

    /// The first address of a file; empty when there is no server. `version` names the folder that has it.
    static std::string GetBundleFileURL(const std::string& fileName, const std::string& version);
    static std::vector<std::string> GetBundleFileAllURL(const std::string& fileName, const std::string& version);
    static void CombineCDNAddressLstWithBundleFileInfo(const std::vector<std::string>& cdnLst,
                                                       std::vector<std::string>& resultLst, const std::string& fileName,
                                                       const std::string& version);
};
