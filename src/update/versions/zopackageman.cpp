/*
 * Reads the package description from the built-in resources and answers which kind of package this
 * is and which version code it has. Init loads it through ZoPackageInfo, which splits the lines
 * into keys and values; Save writes the same three keys. Without a loaded description the defaults
 * count: a normal package with code 0. Values in PlatformInternal go before the loaded ones
 * whenever they are asked for, but do not replace them in the object.
 */
#include "update/versions/zopackageman.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/folders.h"
#include "engine/core/type.h"
#include "foundation/config/commonutility.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"

#include <filesystem>

namespace
{

// Save writes the type by its name, so these names are part of the file's format. The constant
// exists so that they are entered during static initialisation.
const bool enteredPackageTypes = engine::Enumeration::Enter<PACKAGE_TYPE>({{"INVALID", -1},
                                                                           {"SMALL_PACKAGE_NO_RES", 0},
                                                                           {"SMALL_PACKAGE", 1},
                                                                           {"NORMAL_PACKAGE", 2},
                                                                           {"NORMAL_PACKAGE_NO_RES", 3},
                                                                           {"NORMAL_PACKAGE_1_8_G_RES", 4}});

} // namespace

PACKAGE_TYPE ZoPackageInfo::PackageType() const
{
    HOOK(this);
    return PlatformInternal::PackageType != PACKAGE_TYPE::INVALID ? PlatformInternal::PackageType : mPackageType;
}

bool ZoPackageInfo::Load()
{
    HOOK(this);
    // Only a success is remembered. After a failure the next call reads the file again.
    if (mIsLoaded)
        return true;
    const auto file = engine::Make<ZoTextFile>();
    if (!file->OpenReadFromResources(ZoEngineFileUtil::PACKAGE_INFO_FILE_PATH_IN_RES))
        return false;
    try
    {
        while (const std::optional<std::string> line = file->ReadLine())
            SetPackageInfo(*line);
        // Reached only when no line has thrown, so one wrong value makes the whole load count as
        // failed.
        mIsLoaded = true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
    }
    return mIsLoaded;
}

void ZoPackageInfo::SetPackageInfo(const std::string& line)
{
    HOOK_VOID(this, line);
    // Only the first colon separates, so a value may contain more of them: "PackageCreateTime:
    // 10:30" gives the value "10:30" once the blank is removed. A line without a colon is ignored,
    // and so is an unknown key.
    const std::size_t colon = line.find(':');
    if (colon == line.npos)
        return;
    // Blanks are removed from the value but not from the key, which has to match exactly. An empty
    // version code becomes 0 below instead of going through the conversion.
    const std::string key = line.substr(0, colon), value = engine::Replace(line.substr(colon + 1), " ", "");
    if (key == PACKAGE_TYPE_STR)
        mPackageType = CommonUtility::ChangeType<PACKAGE_TYPE>(value);
    else if (key == PACKAGE_CREATE_TIME_STR)
        PackageCreateTime = value;
    else if (key == APP_VERSION_CODE_STR)
        ZoAppVersionCode = value.empty() ? 0 : CommonUtility::ChangeType<std::int32_t>(value);
}

bool ZoPackageInfo::Save() const
{
    HOOK(this);
    const std::string path = ZoEngineFileUtil::PACKAGE_INFO_FILE_PATH();
    try
    {
        // The folder is created first, so that the file can also be written into a new tree.
        engine::Folders::Create(std::filesystem::path(path).parent_path());
        const auto file = engine::Make<ZoTextFile>();
        if (!file->OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE))
        {
            ZoLogMan::LogErrorInEitorPack({"GeneratePackageType File Error！ file path = ", path});
            return false;
        }
        // The brackets matter: without them the character ':' would be added to the address of the
        // constant as a number, instead of being joined to the text. The type comes from the
        // getter, so a developer's setting is written too.
        file->WriteLine(PACKAGE_TYPE_STR + (':' + engine::EnumName(PackageType())));
        file->WriteLine(PACKAGE_CREATE_TIME_STR + (':' + PackageCreateTime));
        file->WriteLine(APP_VERSION_CODE_STR + (':' + std::to_string(ZoAppVersionCode)));
        file->Close();
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogErrorInEitorPack(error.what());
        return false;
    }
}

std::string ZoPackageInfo::ToString() const
{
    HOOK(this);
    return engine::Format("PackageType = {0}, PackageCreateTime = {1}, ZoAppVersionCode = {2}",
                          {engine::EnumName(PackageType()), PackageCreateTime, ZoAppVersionCode});
}

void ZoPackageMan::Init()
{
    HOOK_VOID(this);
    // A failure is only logged. The manager stays usable and answers with the defaults or with the
    // values that were read before the error.
    if (mPackageInfo.Load())
        ZoLogMan::LogMsg({"ZoPackageMan Init Success, ", mPackageInfo.ToString()});
    else
        ZoLogMan::LogError("ZoPackageMan Init Error~~~~~~~~~~~~~~~");
}

bool ZoPackageMan::IsSmallPackage() const
{
    HOOK(this);
    // A package without resources counts as small as well, so whenever IsSmallPackageNoRes is
    // true, this is true too.
    return mPackageInfo.PackageType() == PACKAGE_TYPE::SMALL_PACKAGE || IsSmallPackageNoRes();
}

bool ZoPackageMan::IsSmallPackageNoRes() const
{
    HOOK(this);
    return mPackageInfo.PackageType() == PACKAGE_TYPE::SMALL_PACKAGE_NO_RES;
}

std::int32_t ZoPackageMan::GetZoAppversionCode() const
{
    HOOK(this);
    // A developer's setting counts from 1 upwards; with 0 or less the code from the description is
    // used.
    return PlatformInternal::ZoAppVersion >= 1 ? PlatformInternal::ZoAppVersion : mPackageInfo.ZoAppVersionCode;
}
