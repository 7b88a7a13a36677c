/*
 * Offers a broad set of static helpers that mostly pass a call on to the scene, the resource
 * manager, the UI or the engine. What they add is tests for a missing scene, checks of lengths in
 * binary data, and conversion into tables, texts and doubles. Data from a reader go through Take,
 * which refuses a bad length before anything is read, and then on to the text or Base64 helpers.
 * The state kept here is the list of scene handlers, which AddSceneLoadedAction fills and
 * ReleaseEvents empties.
 */
#include "frame/brascutil.h"

#include "camera/zocamera.h"
#include "engine/assets/assets.h"
#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/folders.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/services/digest.h"
#include "engine/widgets/drawing/uidrawcallmatpool.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/config/commonutility.h"
#include "foundation/nodes/zodraxtools.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zozlib.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamanager.h"
#include "frame/zoroot.h"
#include "net/octets/octetsstreampool.h"
#include "resources/zoresourceman.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/environment/zolightman.h"
#include "scene/zoscene.h"
#include "script/hook.h"
#include "ui/anim/changers/uichanges.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/uimanager.h"

#include <filesystem>

namespace
{

using SceneLoadedAction = engine::Event<engine::Scene&, engine::Scenes::Mode>::Handler;
// Mirrors what AddSceneLoadedAction put on the engine's event, so that ReleaseEvents can take off
// the handlers still there.
std::vector<SceneLoadedAction> sceneLoadedActions; // of scripts

std::string WithoutZeros(std::string text)
{
    // Only zeros at the end go; one in the middle stays. If there is nothing but zeros, npos + 1
    // wraps to 0 and the result is empty.
    return text.substr(0, text.find_last_not_of('\0') + 1);
}

/// The next bytes of the reader. Throws when there are fewer.
std::span<const std::byte> Take(BinaryReader& reader, std::int64_t count)
{
    // A negative count is refused before the cast, which would turn it into a huge one. Nothing
    // has been read when this throws.
    if (count < 0 || static_cast<std::uint64_t>(count) > reader.Remaining())
        throw EndOfData();
    return reader.ReadBytes(static_cast<std::size_t>(count));
}

std::string TakeText(BinaryReader& reader, std::int32_t length, engine::Encoding encoding)
{
    // The length counts characters of the encoding's unit, so 5 in UTF-16 takes 10 bytes. The
    // width is 64 bits wide so that the product can't overflow.
    const std::int64_t width = encoding == engine::Encoding::UTF16LE ? 2 : 1;
    return WithoutZeros(engine::Decode(Take(reader, width * length), encoding));
}

script::Table ReadIdTable(std::span<const std::byte> bytes, engine::Encoding encoding)
{
    BinaryReader reader(bytes, encoding);
    std::map<std::uint32_t, std::string> texts;
    // The layout is a count and then, for each entry, an id, a length and the text. A count of
    // zero or less reads no entries.
    for (std::int32_t left = reader.ReadInt32(); left > 0; --left)
    {
        // Read in a statement of its own, because C++ does not fix the order in which the
        // arguments of one call are evaluated. The text of a repeated id is still read, which
        // keeps the reader in step.
        const std::uint32_t id = reader.ReadUInt32();
        texts.emplace(id, TakeText(reader, reader.ReadInt32(), encoding)); // the first one of an id stays
    }
    return BrascUtil::ConvertDictionaryBrascTable(texts);
}

/// A number of a script as an integer.
std::int64_t Whole(double number)
{
    // Both infinities become the smallest 64-bit integer, whatever their sign.
    return std::isinf(number) ? std::numeric_limits<std::int64_t>::min() : engine::ToInt<std::int64_t>(number);
}

std::vector<std::string> ScriptFolders()
{
    const std::string& data = engine::Application::DataFolder();
    return {data + "/Corvane/Lua/", data + "/Corvane/Brasc/Lua/"};
}

void CollectScriptGarbage()
{
    if (ZoLuaManager* manager = ZoLuaManager::Get())
        manager->LuaGC();
}

void CleanUpPools()
{
    if (ZoEngineRoot* root = ZoEngineRoot::Root())
        root->CleaningUpMemory(false);
}

} // namespace

int BrascUtil::GetPlatform()
{
    HOOK();
    return static_cast<int>(platform);
}

ZoImageEffect* BrascUtil::GetImageEffect()
{
    HOOK();
    // The scene is a condition as well: without one the result is null even if there is a camera.
    return ZoEngineRoot::Scene() && ZoEngineRoot::ZoCamera() ? ZoEngineRoot::ZoCamera()->ImageEffect() : nullptr;
}

// Light

void BrascUtil::SetSceneLight(const engine::Color& difColor, const engine::Color& difBackColor, float difFactor,
                              const engine::vec3& sunDir, const engine::vec3& sunDirScn,
                              const engine::Color& sceneShadowColor)
{
    HOOK_VOID(difColor, difBackColor, difFactor, sunDir, sunDirScn, sceneShadowColor);
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->LightMan().Init(difColor, difBackColor, difFactor, sunDir, sunDirScn, sceneShadowColor);
}

void BrascUtil::SetUIDiffuseParam(const engine::Color& difColor, const engine::Color& difBackColor, float difFactor,
                                  const engine::vec3& shadowSunDir)
{
    HOOK_VOID(difColor, difBackColor, difFactor, shadowSunDir);
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->LightMan().SetUIDiffuseParam(difColor, difBackColor, difFactor, shadowSunDir);
}

void BrascUtil::RecoverDiffuseParamFromUI()
{
    HOOK_VOID();
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->LightMan().RecoverDiffuseParamFromUI();
}

// Assets

bool BrascUtil::HasAsset(const std::string& path)
{
    HOOK(path);
    return ZoEngineRoot::ResMgr()->HasAsset(path);
}

engine::Ref<engine::TextAsset> BrascUtil::GetTextAsset(const std::string& path)
{
    HOOK(path);
    return engine::Cast<engine::TextAsset>(ZoEngineRoot::ResMgr()->GetAsset(path));
}

std::string BrascUtil::GetTextString(const std::string& path, int encoding)
{
    HOOK(path, encoding);
    const engine::Ref<engine::TextAsset> asset = GetTextAsset(path);
    // A missing asset and an empty one both give an empty text; HasAsset can tell them apart.
    return asset ? engine::Decode(engine::AsBytes(asset->Text()), GetIncoding(encoding)) : "";
}

script::Table BrascUtil::LoadTextAsset(const std::string& path, int encoding)
{
    HOOK(path, encoding);
    const engine::Ref<Object> asset = GetAsset(path, true);
    if (!asset)
        return nullptr;
    // Assigned only when the whole text has been read, so an error halfway leaves the table as it
    // starts here and not half filled.
    script::Table table;
    try
    {
        if (const auto text = engine::Cast<engine::TextAsset>(asset))
            table = ReadIdTable(engine::AsBytes(text->Text()), GetIncoding(encoding));
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"LoadData Error, path == ", path, "\n", exception.what()});
    }
    // Placed after the catch, so the asset is released when reading failed too. The early return
    // above has nothing to release.
    ZoEngineRoot::ResMgr()->ReleaseAsset(path, true);
    return table;
}

engine::Ref<engine::Object> BrascUtil::GetAsset(const std::string& path, bool fromResourceMan)
{
    HOOK(path, fromResourceMan);
    return CommonUtility::GetAsset(path, fromResourceMan);
}

void BrascUtil::ReleaseAsset(const std::string& path, const AssetCallback& callback, bool remove)
{
    HOOK_VOID(path, callback, remove);
    CommonUtility::ReleaseAsset(path, callback, remove);
}

void BrascUtil::Test(const std::string& path)
{
    HOOK_VOID(path);
    ZoLogMan::LogError({"succed == ", ZoEngineRoot::ResMgr()->GetAsset(path, &OnLoaded)});
}

void BrascUtil::OnLoaded(const std::string& path, const engine::Ref<Object>& asset)
{
    HOOK_VOID(path, asset);
    ZoLogMan::LogException({"OnLoaded == ", path});
}

// Bytes and texts

engine::Bytes BrascUtil::TrimUft16SurrogatePair(engine::Bytes bytes)
{
    HOOK(bytes);
    // Goes by the number of bytes alone and drops an odd last one: 7 bytes become 6. It does not
    // look at the characters.
    bytes.resize(bytes.size() / 2 * 2);
    return bytes;
}

engine::Encoding BrascUtil::GetIncoding(int encoding)
{
    HOOK(encoding);
    // A number outside the range falls back to UTF8. LATIN1 is taken as the highest value, so an
    // encoding added after it would fall back too until this test is changed.
    return encoding >= 0 && encoding <= static_cast<int>(engine::Encoding::LATIN1)
               ? static_cast<engine::Encoding>(encoding)
               : engine::Encoding::UTF8;
}

std::string BrascUtil::GetIncodingStringByPtrAndSize(const void* address, std::int32_t size, int encoding)
{
    HOOK(address, size, encoding);
    engine::Bytes bytes = CommonUtility::ConvertPtrAndSizeToBytes(address, size);
    // UTF-16 takes two bytes for each unit, so a size that cuts one in half is evened out before
    // decoding.
    if (GetIncoding(encoding) == engine::Encoding::UTF16LE)
        bytes = TrimUft16SurrogatePair(std::move(bytes));
    return WithoutZeros(engine::Decode(bytes, GetIncoding(encoding)));
}

std::string BrascUtil::ReadASCIIString(BinaryReader& reader, std::int32_t length)
{
    HOOK(reader, length);
    return TakeText(reader, length, engine::Encoding::ASCII);
}

std::string BrascUtil::ReadUnicodeString(BinaryReader& reader, std::int32_t length)
{
    HOOK(reader, length);
    // The length counts units of 16 bits, not bytes: 4 moves the reader on by 8 bytes.
    return TakeText(reader, length, engine::Encoding::UTF16LE);
}

std::string BrascUtil::UnicodeTrimEnd(const engine::Bytes& bytes)
{
    HOOK(bytes);
    return WithoutZeros(engine::Decode(bytes, engine::Encoding::UTF16LE));
}

// With 99 packed bytes the buffer is at most 110000 bytes, however large the length; a negative
// length counts as 0. The result has the size of that buffer, not of what was inflated into it.
std::optional<engine::Bytes> BrascUtil::zLibUnCompress(std::int32_t length, const engine::Bytes& bytes)
{
    HOOK(length, bytes);
    // The length comes from the server. Nothing packs better than about 1000 to 1.
    engine::Bytes inflated(std::min(static_cast<std::size_t>(std::max(length, 0)), (bytes.size() + 1) * 1100));
    if (ZoZLib::zLibUnCompress(inflated, bytes) != ZoZLibError::GZ_OK)
        return {};
    return inflated;
}

std::string BrascUtil::ConvertByteArrayToString(const engine::Bytes& bytes)
{
    HOOK(bytes);
    // This is Base64, not a decoding into characters: the bytes 1, 2, 3 give "AQID".
    // ConvertStringToByteArray turns it back.
    return engine::ToBase64(bytes);
}

engine::Bytes BrascUtil::ConvertStringToByteArray(const std::string& base64)
{
    HOOK(base64);
    return engine::FromBase64(base64);
}

std::string BrascUtil::ConvertBinaryReaderToString(BinaryReader& reader, std::int32_t size)
{
    HOOK(reader, size);
    return engine::ToBase64(Take(reader, size));
}

engine::Ref<BinaryReader> BrascUtil::GetReaderAndIndexReader(BinaryReader& reader, std::int32_t size,
                                                             engine::Ref<BinaryReader>& index)
{
    HOOK(reader, size, index);
    const auto part = [&reader](std::int64_t count)
    {
        // The new reader gets a copy of the bytes, so it does not depend on the old one. The count
        // is 64 bits wide because the second length is a full unsigned 32-bit number.
        const std::span<const std::byte> bytes = Take(reader, count);
        return engine::Make<BinaryReader>(engine::Bytes(bytes.begin(), bytes.end()), reader.Encoding());
    };
    // The order follows the data: with a size of 8, first 8 bytes for the index, then 4 bytes that
    // hold a length, then that many bytes for the result. Swapping the two calls would read the
    // length out of the index.
    index = part(size);
    return part(reader.ReadUInt32());
}

// Numbers

double BrascUtil::BigNumberBitAnd(double a, double b)
{
    HOOK(a, b);
    // The numbers pass through signed 64-bit integers, so bits above the 32nd count as well. A
    // double holds every integer only up to 2^53; a larger result may be rounded.
    return static_cast<double>(Whole(a) & Whole(b));
}

double BrascUtil::BigNumberBitOr(double a, double b)
{
    HOOK(a, b);
    return static_cast<double>(Whole(a) | Whole(b));
}

double BrascUtil::BigNumberBitNot(double a)
{
    HOOK(a);
    // The result is signed: 0 gives -1 and 5 gives -6.
    return static_cast<double>(~Whole(a));
}

std::uint32_t BrascUtil::ConvertLongToUInt(std::int64_t number)
{
    HOOK(number);
    // Keeps the low 32 bits: -1 gives 4294967295, and 2^32 + 5 gives 5.
    return static_cast<std::uint32_t>(number);
}

double BrascUtil::ReadInt64FromBr(BinaryReader& reader)
{
    HOOK(reader);
    // Exact up to 9007199254740992, which is 2^53; beyond that the nearest double is returned. The
    // same holds for ReadUInt64FromBr.
    return static_cast<double>(reader.ReadInt64());
}

double BrascUtil::ReadUInt64FromBr(BinaryReader& reader)
{
    HOOK(reader);
    return static_cast<double>(reader.ReadUInt64());
}

// Scenes and nodes

void BrascUtil::SetOnEnterSceneAction(const engine::Callback<void()>& action, bool add)
{
    HOOK_VOID(action, add);
    // Without a scene the action is dropped, not kept for the next one, so this has to be called
    // while a scene exists.
    ZoScene* const scene = ZoEngineRoot::Scene();
    if (scene && add)
        scene->OnEnterSceneCallBack += action;
    else if (scene)
        scene->OnEnterSceneCallBack -= action;
}

void BrascUtil::AddSceneLoadedAction(const engine::Event<engine::Scene&, engine::Scenes::Mode>::Handler& action,
                                     bool add)
{
    HOOK_VOID(action, add);
    if (add)
    {
        engine::Scenes::loaded += action;
        // The list does not look for duplicates: an action added twice has two entries.
        sceneLoadedActions.push_back(action);
        return;
    }
    engine::Scenes::loaded -= action;
    // Takes out one entry at most, so an action that was added twice stays in the list once. An
    // action that isn't there is no error.
    if (const auto found = std::ranges::find(sceneLoadedActions, action); found != sceneLoadedActions.end())
        sceneLoadedActions.erase(found);
}

void BrascUtil::ReleaseEvents()
{
    // The exchange empties the list before the loop starts, so a handler added meanwhile can't
    // disturb the loop, and a second call finds nothing left to remove.
    for (const SceneLoadedAction& action : std::exchange(sceneLoadedActions, {}))
        engine::Scenes::loaded -= action;
    ZoScnSkillAffectedObjEventSender::eventSender.Clear();
}

script::Table BrascUtil::GetScnDataBeizerSamples(const ZoScnDataBezier* path)
{
    HOOK(path);
    return path ? ConvertListBrascTable(path->LstPathMoveSamples) : nullptr;
}

void BrascUtil::CallAction(const engine::Callback<void()>& action)
{
    HOOK_VOID(action);
    action();
}

engine::Ref<engine::Node> BrascUtil::NewStellet(const std::string& name)
{
    HOOK(name);
    return ZoStelletUtil::NewStellet(name);
}

engine::Node* BrascUtil::FindStellet(const std::string& name)
{
    HOOK(name);
    return Node::FindInWorld(name);
}

void BrascUtil::DontDestroyOnLoad(Object* object)
{
    HOOK_VOID(object);
    ZoStelletUtil::DontDestroyOnLoad(object);
}

engine::Ref<engine::Object> BrascUtil::Instantiate(Object* object)
{
    HOOK(object);
    return ZoStelletUtil::Instantiate(object);
}

void BrascUtil::Destroy(Object* object)
{
    HOOK_VOID(object);
    // The prefix is needed: a plain Destroy would find this method and call itself without end.
    engine::Destroy(object);
}

void BrascUtil::SetLayer(Node* node, int layer)
{
    HOOK_VOID(node, layer);
    ZoDraxTools::SetLayer(node, layer);
}

engine::Ref<engine::Node> BrascUtil::CreateChild(Node* parent, Object* original)
{
    HOOK(parent, original);
    return ZoDraxTools::CreateChild(parent, original, true);
}

void BrascUtil::ShowMipmaps()
{
    HOOK_VOID();
    const auto material = engine::Resources::Load<engine::Material>("TestBaseShader/mip_mat");
    // Each renderer keeps its number of material slots, and every slot gets the test material. The
    // old materials are not remembered, so nothing here can put them back.
    for (engine::Renderer* renderer : Node::FindAllInWorld<engine::Renderer>())
        renderer->SharedMaterials(std::vector(renderer->SharedMaterials().size(), material));
}

// Changes over time

void BrascUtil::StelletTweenPos(const engine::vec3& from, const engine::vec3& to, bool isLocal, Node* target,
                                float duration, float delay, bool forward, const engine::Callback<void()>& finished)
{
    HOOK_VOID(from, to, isLocal, target, duration, delay, forward, finished);
    auto* const change =
        UIChangeBase::CreateUIChange<UIChangePosition>(target, target, duration, delay, forward, finished);
    if (!change)
        return;
    // The ends are set before the start, so that the change runs with them from its first step.
    change->from = from;
    change->to = to;
    change->isLocal = isLocal;
    change->StartToChange();
}

void BrascUtil::UILabelTweenNumber(float fromValue, float toValue, const std::string& numberFormat, Node* target,
                                   float duration, float delay, bool forward, const engine::Callback<void()>& finished)
{
    HOOK_VOID(fromValue, toValue, numberFormat, target, duration, delay, forward, finished);
    auto* const change =
        UIChangeBase::CreateUIChange<UIChangeLabelNumber>(target, target, duration, delay, forward, finished);
    if (!change)
        return;
    change->fromValue = fromValue;
    change->toValue = toValue;
    change->numberFormat = numberFormat;
    // Comes after the numbers and the format and before the start, so that the reset already finds
    // the new values. StelletTweenPos starts without one.
    change->Reset();
    change->StartToChange();
}

// Memory and time

void BrascUtil::ClearMemory()
{
    HOOK_VOID();
    // The order matters: the script garbage, the cached panels, the pools and the caches let go of
    // what they hold first. Only then can the last two steps free it.
    CollectScriptGarbage();
    UIManager::Instance().ReleaseAllCachePanel();
    UIManager::Instance().ClearEffectPool();
    engine::WivelMath::ClearCache();
    engine::UIDrawcallMatPool::Instance().Clear();
    CleanUpPools();
    engine::Assets::Collect();
    engine::Assets::UnloadUnused();
}

bool BrascUtil::ForceCrash()
{
    HOOK();
    ZoLogMan::LogError("...............ForceCrash Start..............");
    // Asks the font of a label under the dialog root for three rare characters, between two log
    // lines. A first line without the second shows that the request did not return. Without a
    // label or font the request is skipped, and the result is still true.
    const auto* label = DlgRoot::Instance().GetNode()->GetBelow<engine::UILabel>();
    if (engine::Font* font = label ? label->trueTypeFont() : nullptr)
        font->RequestCharactersInTexture("龘靐齉", label->finalFontSize(), label->fontStyle());
    ZoLogMan::LogError("...............ForceCrash End..............");
    return true;
}

void BrascUtil::ToggleShowLuaCsRef()
{
    HOOK_VOID();
    ZoRoot::ToggleShowLuaCsRef();
}

void BrascUtil::ToggleShowLuaMemory()
{
    HOOK_VOID();
    ZoRoot::ToggleShowLuaMemory();
}

void BrascUtil::GC()
{
    HOOK_VOID();
    // A lighter round than ClearMemory: cached panels, effects and materials stay, and unused
    // assets are not unloaded.
    CollectScriptGarbage();
    engine::Assets::Collect();
    CleanUpPools();
}

float BrascUtil::GetRealTimeSinceStartUp()
{
    HOOK();
    // As a float the time gets coarser the longer the program runs: after about 36 hours its steps
    // are 1/64 s.
    return static_cast<float>(engine::Time::Real());
}

float BrascUtil::GetTimeScale()
{
    HOOK();
    return ZoEngineUtil::GetTimeScale();
}

void BrascUtil::SetTimeScale(float scale)
{
    HOOK_VOID(scale);
    ZoEngineUtil::SetTimeScale(scale);
}

float BrascUtil::GetRunMilliSecond()
{
    HOOK();
    // This and GetCurMilliSecond ask the script looper and not engine::Time, so they should not be
    // mixed with GetRealTimeSinceStartUp.
    return script::Looper::RunMilliseconds();
}

float BrascUtil::GetCurMilliSecond()
{
    HOOK();
    return script::Looper::FrameMilliseconds();
}

// Files

std::string BrascUtil::GetDBDirPath()
{
    HOOK();
    return ZoEngineFileUtil::GetDBDirPath();
}

std::string BrascUtil::GetSystemEnvironmentCurrentDirectory()
{
    HOOK();
    // The path converts to std::string by itself only where paths are made of char, as on Linux;
    // on Windows this would not compile.
    return std::filesystem::current_path();
}

std::string BrascUtil::LuaFindFile(const std::string& fileName)
{
    HOOK(fileName);
    const engine::Ref<script::Loader>& loader = script::Loader::Installed();
    // Expects a module name with dots: "ui.main" is looked up as "ui/main", and an ending such as
    // ".lua" would become "/lua". An empty name, or any name while no loader is installed, comes
    // back unchanged.
    return fileName.empty() || !loader ? fileName : loader->FindFile(engine::Replace(fileName, ".", "/"));
}

bool BrascUtil::LuaFileExistCaseSensitive(const std::string& moduleName)
{
    HOOK(moduleName);
    if (moduleName.empty())
        return false;
    const std::string path = engine::Replace(moduleName, ".", "/");
    // Splits "ui.dialog.main" into the folder "ui/dialog/" and the name "main". Without a slash
    // rfind gives npos, npos + 1 wraps to 0, and the whole path is the name.
    const std::size_t name = path.rfind('/') + 1;
    std::vector<std::string> folders = ScriptFolders();
    for (std::string& folder : folders)
        folder += path.substr(0, name);
    return CheckExistedFileCaseSensitive(folders, path.substr(name), "lua");
}

// Looks for a file whose name differs from the wanted one in case alone. If "Main.lua" is wanted,
// a "main.lua" in one of the folders gives false. An exact match gives true, and so does finding
// no such file, so true does not prove that the file exists.
bool BrascUtil::CheckExistedFileCaseSensitive(const std::vector<std::string>& folders, const std::string& fileName,
                                              const std::string& extension)
{
    HOOK(folders, fileName, extension);
    const std::string wanted = fileName + "." + extension;
    // The try stands inside the loop, so a folder that can't be listed is reported and the next
    // one is still searched.
    for (const std::string& folder : folders)
        try
        {
            for (const std::string& path : engine::Folders::Files(folder, "*." + extension))
            {
                const std::string found = std::filesystem::path(path).filename();
                if (found != wanted && engine::EqualsIgnoringCase(found, wanted))
                    return false;
            }
        }
        catch (...)
        {
            engine::ReportException();
        }
    return true;
}

void BrascUtil::DumpOctetsStreamPool()
{
    HOOK_VOID();
    YELK::Common::OctetsStreamPool::Dump();
}
