/*
 * Makes BinaryReader and BrascUtil usable from scripts. For each class a describing function ties
 * script names to C++ functions, and a constant with static lifetime hands that function and the
 * class's script name to script::Class. A script can make a reader from bytes and pass it on to
 * the BrascUtil functions that take one, such as ReadUnicodeString. BrascUtil gets no maker, as
 * the functions bound here are static and need no object.
 */
#include "frame/brascutil.h"
#include "camera/postfx/zoimageeffect.h"
#include "engine/assets/textasset.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "script/class.h"

namespace
{

void DescribeReader(script::Members<BinaryReader>& c)
{
    // The bytes come in by value and are moved on, so the lambda makes no second copy of a large
    // buffer. The default fills the last parameter: a script that gives only bytes gets a UTF-8
    // reader.
    c.Maker([](engine::Bytes bytes, engine::Encoding encoding)
            { return engine::Make<BinaryReader>(std::move(bytes), encoding); },
            script::Default(engine::Encoding::UTF8));
    c.Operation("ReadInt16", &BinaryReader::ReadInt16);
    c.Operation("ReadInt32", &BinaryReader::ReadInt32);
    c.Operation("ReadUInt32", &BinaryReader::ReadUInt32);
    c.Operation("ReadInt64", &BinaryReader::ReadInt64);
    c.Operation("ReadUInt64", &BinaryReader::ReadUInt64);
    c.Operation("ReadBytes", &BinaryReader::ReadBytes);
    c.Operation("PeekChar", &BinaryReader::PeekChar);
    c.Operation("ReadSingle", &BinaryReader::ReadSingle);
    c.Operation("ReadBoolean", &BinaryReader::ReadBoolean);
    c.Operation("ReadString", &BinaryReader::ReadString);
}
const script::Class<BinaryReader> readers("BinaryReader", DescribeReader);

// The quoted names are what scripts call, so renaming a C++ function must leave its string alone.
// ReleaseEvents, OnLoaded, GetIncoding and the two table templates are not bound here.
void Describe(script::Members<BrascUtil>& c)
{
    c.Operation("GetPlatform", &BrascUtil::GetPlatform);

    c.Operation("HasAsset", &BrascUtil::HasAsset);
    c.Operation("GetTextAsset", &BrascUtil::GetTextAsset);
    c.Operation("GetTextString", &BrascUtil::GetTextString);
    c.Operation("LoadTextAsset", &BrascUtil::LoadTextAsset);
    c.Operation("GetAsset", &BrascUtil::GetAsset);
    // The two defaults fill the last two parameters, so a call with only a path withdraws no
    // callback and passes false for `remove`.
    c.Operation("ReleaseAsset", &BrascUtil::ReleaseAsset, script::Default(AssetCallback(), false));
    c.Operation("Test", &BrascUtil::Test);
    c.Operation("GetImageEffect", &BrascUtil::GetImageEffect);
    c.Operation("SetSceneLight", &BrascUtil::SetSceneLight);
    c.Operation("SetUIDiffuseParam", &BrascUtil::SetUIDiffuseParam);
    c.Operation("RecoverDiffuseParamFromUI", &BrascUtil::RecoverDiffuseParamFromUI);

    // The address is a bare pointer and `size` the only bound that comes with it, so the caller
    // must keep at least that many bytes readable during the call.
    c.Operation("GetIncodingStringByPtrAndSize", &BrascUtil::GetIncodingStringByPtrAndSize);
    c.Operation("ReadASCIIString", &BrascUtil::ReadASCIIString);
    c.Operation("ReadUnicodeString", &BrascUtil::ReadUnicodeString);
    c.Operation("UnicodeTrimEnd", &BrascUtil::UnicodeTrimEnd);
    c.Operation("zLibUnCompress", &BrascUtil::zLibUnCompress);
    c.Operation("ConvertByteArrayToString", &BrascUtil::ConvertByteArrayToString);
    c.Operation("ConvertStringToByteArray", &BrascUtil::ConvertStringToByteArray);
    c.Operation("ConvertBinaryReaderToString", &BrascUtil::ConvertBinaryReaderToString);
    // Out<3> marks the third parameter, `index`, counted from one after `reader` and `size`. It is
    // a reference that the function fills, while the reader for the content is the return value.
    c.Operation("GetReaderAndIndexReader", &BrascUtil::GetReaderAndIndexReader, script::Out<3>());

    c.Operation("BigNumberBitAnd", &BrascUtil::BigNumberBitAnd);
    c.Operation("BigNumberBitOr", &BrascUtil::BigNumberBitOr);
    c.Operation("BigNumberBitNot", &BrascUtil::BigNumberBitNot);
    c.Operation("ConvertLongToUInt", &BrascUtil::ConvertLongToUInt);
    // Unlike the reader's own ReadInt64, this gives a double: 9007199254740993, which is 2^53 + 1,
    // has no exact double and becomes 9007199254740992.
    c.Operation("ReadInt64FromBr", &BrascUtil::ReadInt64FromBr);
    c.Operation("ReadUInt64FromBr", &BrascUtil::ReadUInt64FromBr);

    c.Operation("SetOnEnterSceneAction", &BrascUtil::SetOnEnterSceneAction);
    c.Operation("AddSceneLoadedAction", &BrascUtil::AddSceneLoadedAction);
    c.Operation("GetScnDataBeizerSamples", &BrascUtil::GetScnDataBeizerSamples);
    c.Operation("CallAction", &BrascUtil::CallAction);
    c.Operation("NewStellet", &BrascUtil::NewStellet);
    c.Operation("FindStellet", &BrascUtil::FindStellet);
    c.Operation("DontDestroyOnLoad", &BrascUtil::DontDestroyOnLoad);
    c.Operation("Instantiate", &BrascUtil::Instantiate);
    c.Operation("Destroy", &BrascUtil::Destroy);
    c.Operation("SetLayer", &BrascUtil::SetLayer);
    c.Operation("CreateChild", &BrascUtil::CreateChild);
    c.Operation("ShowMipmaps", &BrascUtil::ShowMipmaps);
    c.Operation("StelletTweenPos", &BrascUtil::StelletTweenPos);
    c.Operation("UILabelTweenNumber", &BrascUtil::UILabelTweenNumber);

    c.Operation("ClearMemory", &BrascUtil::ClearMemory);
    c.Operation("ForceCrash", &BrascUtil::ForceCrash);
    c.Operation("ToggleShowLuaCsRef", &BrascUtil::ToggleShowLuaCsRef);
    c.Operation("ToggleShowLuaMemory", &BrascUtil::ToggleShowLuaMemory);
    c.Operation("GC", &BrascUtil::GC);
    c.Operation("GetRealTimeSinceStartUp", &BrascUtil::GetRealTimeSinceStartUp);
    c.Operation("GetTimeScale", &BrascUtil::GetTimeScale);
    c.Operation("SetTimeScale", &BrascUtil::SetTimeScale);
    c.Operation("GetRunMilliSecond", &BrascUtil::GetRunMilliSecond);
    c.Operation("GetCurMilliSecond", &BrascUtil::GetCurMilliSecond);

    c.Operation("GetDBDirPath", &BrascUtil::GetDBDirPath);
    c.Operation("GetSystemEnvironmentCurrentDirectory", &BrascUtil::GetSystemEnvironmentCurrentDirectory);
    c.Operation("LuaFindFile", &BrascUtil::LuaFindFile);
    c.Operation("LuaFileExistCaseSensitive", &BrascUtil::LuaFileExistCaseSensitive);
    c.Operation("DumpOctetsStreamPool", &BrascUtil::DumpOctetsStreamPool);
}
const script::Class<BrascUtil> offeredBrascUtil("BrascUtil", Describe);

} // namespace
