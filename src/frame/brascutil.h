#pragma once

#include "engine/core/scene.h"
#include "engine/services/encoding.h"
#include "foundation/files/binaryreader.h"
#include "resources/loadtypes.h"
#include "script/stack.h"

namespace engine
{
class TextAsset;
}

class ZoImageEffect;
class ZoScnDataBezier;

/// The platform for which the client was built.
enum class VarnePlatform
{
    VARNE_EDITOR = 0,
    VARNE_STANDALONE = 1,
    VARNE_ANDROID = 2,
    VARNE_IPHONE = 3,
    VARNE_OTHER = 4
};

/// Small helpers of the client and its engine for scripts. An encoding is a number of engine::Encoding.
class BrascUtil
{
public:
    using Node = engine::Node;
    using Object = engine::Object;

    /// The platform. The desktop program sets it at its start.
    static inline VarnePlatform platform = VarnePlatform::VARNE_ANDROID;
    static int GetPlatform();

    /// The image effects of the game's camera. Null without a scene, and on a device with little memory.
    static ZoImageEffect* GetImageEffect();

    // The map's light; see ZoLightMan.
    static void SetSceneLight(const engine::Color& difColor, const engine::Color& difBackColor, float difFactor,
                              const engine::vec3& sunDir, const engine::vec3& sunDirScn,
                              const engine::Color& sceneShadowColor);
    static void SetUIDiffuseParam(const engine::Color& difColor, const engine::Color& difBackColor, float difFactor,
                                  const engine::vec3& shadowSunDir);
    static void RecoverDiffuseParamFromUI();

    // Assets, by paths such as "Assets&Resources&Config&x.txt".
    static bool HasAsset(const std::string& path);
    /// Loads a text at once; null when there is none. ReleaseAsset gives it back.
    static engine::Ref<engine::TextAsset> GetTextAsset(const std::string& path);
    /// The text of an asset; empty when there is none. The asset stays loaded until ReleaseAsset gives it back.
    static std::string GetTextString(const std::string& path, int encoding);
    /// The texts of an id table by their id. A damaged table gives nil and an error line.
    static script::Table LoadTextAsset(const std::string& path, int encoding);
    /// Loads an asset at once; null when there is none. ReleaseAsset gives it back. Without `fromResourceMan` it comes
    /// out of the application itself, and is not given back.
    static engine::Ref<Object> GetAsset(const std::string& path, bool fromResourceMan);
    /// Gives an asset back, and withdraws a callback that still waits for it. With `remove` the asset is freed at once
    /// when nobody else needs it.
    static void ReleaseAsset(const std::string& path, const AssetCallback& callback, bool remove);
    /// For developers: loads an asset and writes into the log what came of it.
    static void Test(const std::string& path);
    static void OnLoaded(const std::string& path, const engine::Ref<Object>& asset);

    // Bytes and texts
    static engine::Encoding GetIncoding(int encoding);
    /// The text in a block of memory of `size` bytes, without the zeros at its end.
    static std::string GetIncodingStringByPtrAndSize(const void* address, std::int32_t size, int encoding);
    /// The bytes in whole 16-bit units, without an odd last one.
    static engine::Bytes TrimUft16SurrogatePair(engine::Bytes bytes);
    /// Reads a text of `length` bytes, without the zeros at its end.
    static std::string ReadASCIIString(BinaryReader& reader, std::int32_t length);
    /// Reads a UTF-16 text of `length` characters, two bytes each, without the zeros at its end.
    static std::string ReadUnicodeString(BinaryReader& reader, std::int32_t length);
    /// The text of UTF-16 bytes, without the zeros at its end.
    static std::string UnicodeTrimEnd(const engine::Bytes& bytes);
    /// The inflated data, with zeros behind them up to `length` bytes. Throws for damaged or longer ones.
    static std::optional<engine::Bytes> zLibUnCompress(std::int32_t length, const engine::Bytes& bytes);
    static std::string ConvertByteArrayToString(const engine::Bytes& bytes); // as base64
    static engine::Bytes ConvertStringToByteArray(const std::string& base64);
    /// Reads the next `size` bytes and gives them as base64.
    static std::string ConvertBinaryReaderToString(BinaryReader& reader, std::int32_t size);
    /// Splits data into an index of that size and the content behind it, which has its length in front, in 4 bytes.
    /// Gives a reader for the content, and in `index` one for the index.
    static engine::Ref<BinaryReader> GetReaderAndIndexReader(BinaryReader& reader, std::int32_t size,
                                                             engine::Ref<BinaryReader>& index);

    // Whole numbers of 64 bits, exact to 2^53.
    static double BigNumberBitAnd(double a, double b);
    static double BigNumberBitOr(double a, double b);
    static double BigNumberBitNot(double a);
    static std::uint32_t ConvertLongToUInt(std::int64_t number);
    static double ReadInt64FromBr(BinaryReader& reader);
    static double ReadUInt64FromBr(BinaryReader& reader);

    /// Writes a list into a table, from 1 on and with nil behind the last item. Without a table it makes a new one. An
    /// empty list gives nil.
    template <class T>
    static script::Table ConvertListBrascTable(const std::vector<T>& list, script::Table table = nullptr);
    template <class Map>
    static script::Table ConvertDictionaryBrascTable(const Map& map)
    {
        const script::Table table = script::Table::New();
        for (const auto& [key, value] : map)
            table.Set(key, value);
        return table;
    }

    // Scenes and nodes
    /// Asks for one call when a map is complete. With `add` false it withdraws that.
    static void SetOnEnterSceneAction(const engine::Callback<void()>& action, bool add);
    /// Calls a function each time the engine has loaded a scene. With `add` false it no longer does.
    static void AddSceneLoadedAction(const engine::Event<engine::Scene&, engine::Scenes::Mode>::Handler& action,
                                     bool add);
    /// Removes the scripts' handlers of events, before the script machine ends.
    static void ReleaseEvents();
    /// The points of a path with their times.
    static script::Table GetScnDataBeizerSamples(const ZoScnDataBezier* path);
    static void CallAction(const engine::Callback<void()>& action);
    /// Makes a node at the root of the active scene.
    static engine::Ref<Node> NewStellet(const std::string& name);
    /// The first active node with that name; null when there is none.
    static Node* FindStellet(const std::string& name);
    static void DontDestroyOnLoad(Object* object);
    /// Copies an object. The copy of a node stands at the root of the active scene.
    static engine::Ref<Object> Instantiate(Object* object);
    static void Destroy(Object* object); // at the end of the frame
    /// Sets the layer, 0 to 31, of a node and of all below it.
    static void SetLayer(Node* node, int layer);
    /// Puts a copy of a node below a parent, with the layer of the parent.
    static engine::Ref<Node> CreateChild(Node* parent, Object* original);
    /// Shows on every surface in which size its texture is drawn.
    static void ShowMipmaps();

    // Changes over time, in seconds.
    /// Moves a node from one position to the other, or with `forward` false back.
    static void StelletTweenPos(const engine::vec3& from, const engine::vec3& to, bool isLocal, Node* target,
                                float duration, float delay, bool forward, const engine::Callback<void()>& finished);
    /// Counts from one number to another in the text of a label. The format has "{0}", "%s" or "%d" for the number.
    static void UILabelTweenNumber(float fromValue, float toValue, const std::string& numberFormat, Node* target,
                                   float duration, float delay, bool forward, const engine::Callback<void()>& finished);

    // Memory and time
    /// Frees cached things and everything that nobody holds any more.
    static void ClearMemory();
    static void GC();
    /// Asks the first label's font for three rare characters, which the engine's fonts survive.
    static bool ForceCrash();
    // These switch overlays: what scripts and the client hold of each other, and the memory of the scripts.
    static void ToggleShowLuaCsRef();
    static void ToggleShowLuaMemory();

    static float GetRealTimeSinceStartUp();
    static float GetTimeScale();
    static void SetTimeScale(float scale); // 1 is the usual speed; at 0 the game's time stands still
    static float GetRunMilliSecond();      // real time since the first frame
    static float GetCurMilliSecond();      // how long this frame took

    // Files
    /// The folder of the content's databases: "Assets/Resources/Data/Items.db.bytes" is "Data/Items.db" in it. The
    /// run's end deletes it. What shall stay goes to PersistentDataPath.
    static std::string GetDBDirPath();
    static std::string GetSystemEnvironmentCurrentDirectory();
    /// The file of a script module such as "ui.panel".
    static std::string LuaFindFile(const std::string& fileName);
    /// False when a file has the module's name in other letter case.
    static bool LuaFileExistCaseSensitive(const std::string& moduleName);
    static bool CheckExistedFileCaseSensitive(const std::vector<std::string>& folders, const std::string& fileName,
                                              const std::string& extension);
    static void DumpOctetsStreamPool();
};

template <class T>
script::Table BrascUtil::ConvertListBrascTable(const std::vector<T>& list, script::Table table)
{
    if (list.empty())
        return nullptr;
    if (!table)
        table = script::Table::New();
    int index = 0;
    for (const T& item : list)
        table.Set(++index, item);
    table.Set(index + 1, script::Value());
    return table;
}
