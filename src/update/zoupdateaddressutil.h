#pragma once

#include <string>
#include <vector>

/// Where version files and bundles stand on the content servers. The platform names the servers; the build's own
/// "local" ones serve as spares.
class ZoUpdateAddressUtil
{
public:
    /// With `useDefaultDir` from the folder "_default", whichever one the settings have chosen beside it.
    static std::string GetVersionFileURL(const std::string& versionFileName, bool useLocalAddress, bool useDefaultDir);
    static std::vector<std::string> GetVersionFileAllURL(const std::string& versionFileName);

    /// The first of all; empty when there is no server. `version` names the folder that has the file.
    static std::string GetBundleFileURL(const std::string& fileName, const std::string& version);
    static std::vector<std::string> GetBundleFileAllURL(const std::string& fileName, const std::string& version);
    static void CombineCDNAddressLstWithBundleFileInfo(const std::vector<std::string>& cdnLst,
                                                       std::vector<std::string>& resultLst, const std::string& fileName,
                                                       const std::string& version);
};
