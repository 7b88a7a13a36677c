/*
 * Collects fixed names as compile-time constants, so that code which builds, splits or compares
 * content paths can share one spelling. The struct has no data of its own and no methods, hence no
 * state and no order of use. Asset paths join their parts with '&', while some other constants use
 * '/', so check the form before joining two of them. Most constants are character arrays: ==
 * between two of them compares addresses, and sizeof counts the closing zero, so compare them
 * through std::string or std::string_view.
 */
#pragma once

#include <cstdint>

/// The names that the packed content, the scenes and the scripts agree on; reached as ZoEngineFileUtil::ModExt.
struct ContentLayout
{
    // Folders and files of the content, with '&' between their parts.
    static constexpr char ASSETS_PATH[] = "Assets";
    // The closing '&' lets a name be added directly: "Config&a.txt" gives
    // "Assets&Resources&Config&a.txt". Without it the last folder and the name would run together.
    static constexpr char msResourcesPath[] = "Assets&Resources&";
    // Lies beside Resources, not in it, so a test for the prefix "Assets&Resources&" does not
    // match it.
    static constexpr char msEditorWorkPath[] = "Assets&Tools&EditorWork&";
    static constexpr char msAttResPath[] = "Assets&Resources&AttackAction&";
    // The closing '&' also keeps the dialog folders apart in prefix tests: "Pad&" does not match
    // "PadUS&", whereas a bare "Pad" would.
    static constexpr char PANEL_PATH_ROOT_PAD[] = "Assets&Resources&Interface&Dialog&Pad&";
    static constexpr char PANEL_PATH_ROOT_PHONE[] = "Assets&Resources&Interface&Dialog&Phone&";
    static constexpr char PANEL_PATH_ROOT_PAD_US[] = "Assets&Resources&Interface&Dialog&PadUS&";
    static constexpr char PANEL_PATH_ROOT_PHONE_US[] = "Assets&Resources&Interface&Dialog&PhoneUS&";
    static constexpr char PANEL_PATH_ROOT_PAD_PELLUNE[] = "Assets&Resources&Interface&Dialog&PadPellune&";
    static constexpr char PANEL_PATH_ROOT_PHONE_PELLUNE[] = "Assets&Resources&Interface&Dialog&PhonePellune&";
    static constexpr char PANEL_PATH_ROOT_MULTIPACK[] = "Assets&Resources&Interface&Dialog&MultiPack&";
    static constexpr char WIDGET_PATH_ROOT[] = "Assets&Resources&Interface&Dialog&DynWidget&";
    static constexpr char DECAL_PATH_ROOT[] = "Assets&Resources&Interface&Dialog&Decal&";
    static constexpr char TEXT3D_PATH_ROOT[] = "Assets&Resources&Interface&Dialog&3DText&";
    static constexpr char WATER_MARK_PATH[] = "Assets&Resources&Interface&Dialog&WaterMark&";
    // Has no closing '&', so one must be put in before a name is added. Used as a bare prefix, it
    // also matches a sibling folder whose name merely starts with "Dependency".
    static constexpr char INTERFACE_DEPENDENCY_PATH_ROOT[] = "Assets&Resources&Interface&Dependency";
    static constexpr char UI_SOUND_PATH_ROOT[] = "Assets&Resources&Audio&UI&";
    static constexpr char UI_EFFECT_PATH_ROOT[] = "Assets&Resources&Effect&UI&Prefabs&";
    static constexpr char EFFECT_SHARE_RES_PATH_ROOT[] = "Assets&Resources&Effect&ShareRes";
    static constexpr char SHADER_PATH_ROOT[] = "Assets&Resources&shader";
    // Repeats SHADER_PATH_ROOT and ShaderVariantsExt in full, so a change to either has to be made
    // here as well.
    static constexpr char SHADER_VARIANTS_PATH[] = "Assets&Resources&shader&ShaderVariantForAll.shadervariants";
    // Has no extension, unlike the four texture paths that follow, so a test by extension passes
    // it over.
    static constexpr char ShaderArmorreflectTexPath[] = "Assets&Resources&Texture&TexForShader&armorreflect";
    static constexpr char ShaderLoadingDungeonTexPath[] = "Assets&Resources&Texture&TexForShader&LoadingDungeonSD.png";
    static constexpr char ShaderBadTexPath[] = "Assets&Resources&Texture&TexForShader&badHurt.tga";
    static constexpr char ShaderPoisonTexPath[] = "Assets&Resources&Texture&TexForShader&RedCrystal_Radiation.tga";
    static constexpr char ShaderHeatDistorTexPath[] = "Assets&Resources&Texture&TexForShader&HeatDistortion.png";
    // The last folder is "Lua" followed by the text of LUA_GEN_32, and in the next line by that of
    // LUA_GEN_64; keep them in step.
    static constexpr char LUA_BYTES_PATH_ROOT_32[] = "Assets&Resources&LuaGen32";
    static constexpr char LUA_BYTES_PATH_ROOT_64[] = "Assets&Resources&LuaGen64";
    static constexpr char LUA_BRASC_PATH_ROOT[] = "Assets&Corvane&Brasc&Lua";
    static constexpr char LUA_CUSTOM_LUA_PATH_ROOT[] = "Assets&Corvane&Lua";
    // Has the same text as msResourcesPath but is a constant of its own, so changing one leaves
    // the other as it is.
    static constexpr char MULTI_LANGUAGE_DB_CONFIG_ROOT[] = "Assets&Resources&";
    // With '&' on both sides this matches only a whole folder name inside a path. It is found in
    // "Assets&Resources&Config&a.txt" but not in a path through "&Config_DB&".
    static constexpr char CONFIG_PATH_ROOT[] = "&Config&";
    static constexpr char DB_CONFIG_PATH_ROOT[] = "&Config_DB&";

    // Relative folders.
    static constexpr char msAudioPath[] = "Audio&";
    static constexpr char msDataPath[] = "Data&";
    static constexpr char msDocPath[] = "Docs&";
    static constexpr char msEffectPath[] = "Effect&";
    static constexpr char msModelPath[] = "Model&";
    static constexpr char msScenePath[] = "Scene&";
    static constexpr char msMapResPath[] = "MapRes&";
    static constexpr char DynConvexPath[] = "Convex&";
    // Differs from msDataPath only in the case of its first letter, which matters wherever names
    // are compared exactly.
    static constexpr char SceneDataPath[] = "data&";
    // Added to "Assets&Corvane&", this leads into the folder of LUA_BRASC_PATH_ROOT, and the next
    // one into that of LUA_CUSTOM_LUA_PATH_ROOT.
    static constexpr char LUA_BRASC_SUB_DIR[] = "Brasc&Lua&";
    static constexpr char LUA_CUSTOM_LUA_SUB_DIR[] = "Lua&";
    static constexpr char LUA_GEN_32[] = "Gen32";
    static constexpr char LUA_GEN_64[] = "Gen64";

    // Folder and bundle words.
    static constexpr char ATLAS[] = "atlas";
    // In lower case, unlike PATH_LOW with "_Low"; an exact comparison with one does not find the
    // other.
    static constexpr char LOWVER[] = "_low";
    static constexpr char DIALOGS[] = "dialog";
    static constexpr char TEXTURES[] = "textures";
    static constexpr char INTERFACE[] = "interface";
    static constexpr char SHADER[] = "shader";
    static constexpr char FONT[] = "Font";
    static constexpr char DEPENDENCY[] = "Dependency";
    static constexpr char SMALL_PACKAGE_BUNDLE[] = "SmallPackageBundle";
    // Also the beginning of msDebugMode and msLight, so a prefix test finds all three and only the
    // whole name tells them apart.
    static constexpr char msDebug[] = "_DEBUG_";
    static constexpr char msDebugMode[] = "_DEBUG_Mod";
    static constexpr char msResourcesName[] = "Resources";
    static constexpr char StreamingAssets[] = "StreamingAssets";
    static constexpr char ANIMATOR_RES[] = "AnimatorRes";
    static constexpr char TexForReflect[] = "TexForReflect";
    // Written with '/', so it does not match inside the '&' paths above until one form is
    // converted.
    static constexpr char INTERFACE_DIALOG_PATH[] = "Interface/Dialog";

    // Scene object groups.
    static constexpr char msTerrain[] = "Terrain";
    static constexpr char msLight[] = "_DEBUG_Light";
    static constexpr char msStaticBuilding[] = "StaticBuilding";
    // Here the text lacks the "Static" of the member's name, as in the next two; compare with the
    // value.
    static constexpr char msStaticOrnament[] = "Ornament";
    static constexpr char msStaticFarBuilding[] = "FarBuilding";
    static constexpr char msStaticNearBuilding[] = "NearBuilding";
    static constexpr char msDynamicBuilding[] = "DynamicBuilding";
    static constexpr char msLowIphoneBuilding[] = "LowIphone";
    static constexpr char msDynamicConvex[] = "DynamicConvex";
    static constexpr char msCollider[] = "Collider";
    static constexpr char msGrass[] = "Grass";
    static constexpr char msTree[] = "Tree";
    static constexpr char msWater[] = "Water";
    static constexpr char msRainSplash[] = "RainSplash";
    static constexpr char msRigidbodyCollider[] = "RigidbodyCollider";
    static constexpr char msLowQuality[] = "LowQuality";
    static constexpr char msEffect[] = "Effect";

    // Scene data file names.
    static constexpr char msHeightMap[] = "heightmap";
    static constexpr char msConvexHullMap[] = "convexdata";
    // Contains the text of msConvexHullMap, so a search for "convexdata" within a name finds both;
    // compare whole names.
    static constexpr char DynConvexName[] = "dynconvexdata";
    static constexpr char msNavMesh[] = "navmesh";
    static constexpr char msTerrainData[] = "data";
    static constexpr char msTerrainDataDebug[] = "data_debug";
    static constexpr char BezierDataName[] = "bezier";
    static constexpr char RegionDataName[] = "region";
    static constexpr char AreaDataName[] = "areas";
    static constexpr char CreatureDataName[] = "creature";
    static constexpr char DynDataName[] = "dynobjgen";

    // Object, asset and material names.
    static constexpr char msLogName[] = "ZoLog";
    static constexpr char EffectPoolName[] = "EffectPool";
    static constexpr char EntityPoolName[] = "EntityPool";
    // The four letters as a text, not a null pointer or an empty name.
    static constexpr char NullName[] = "null";
    static constexpr char AttackActionName[] = "AttackAction";
    static constexpr char EFFECT_INFO_FILE[] = "EffectInfo";
    static constexpr char NAME_CLONE[] = "(Clone)";
    static constexpr char WEAPONFILENAME[] = "Weapon";
    static constexpr char ANIM[] = "Anim";
    static constexpr char FbxWithNormal[] = "fbxWithNormal";
    static constexpr char SKYName[] = "sky";
    static constexpr char CoderTable[] = "CoderTable";
    static constexpr char GRADIENT_NAME[] = "Gradient";
    static constexpr char DBBytes[] = "DBBytes";
    static constexpr char msDefaultBind[] = "default";
    // Brings its own '/', so a name follows it directly.
    static constexpr char AndroidPreShaderName[] = "Hidden/";
    static constexpr char AlphaTextureName[] = "_AlphaTex";
    static constexpr char MainTextureName[] = "_MainTex";
    static constexpr char ShadowFactor[] = "_shadowFactor";

    // Name endings.
    static constexpr char AndroidEndName[] = "_Android";
    static constexpr char PATH_LOW[] = "_Low";
    // Ends with the text of SKIN_END, as NEW_PBR_SKIN_END does. When a name is sorted by its
    // ending, the longer ones must be tested first, or "a_Low_MengPi" is taken for a plain
    // "_MengPi".
    static constexpr char LOW_SKIN_END[] = "_Low_MengPi";
    static constexpr char SKIN_END[] = "_MengPi";
    static constexpr char NEW_PBR_SKIN_END[] = "_NewPBR_MengPi";
    static constexpr char NEW_PBR_MAT_END[] = "_NewPBR";
    static constexpr char UnderLineExt[] = "_";
    static constexpr char m_idxExtPost[] = "_idx";

    // Separators and marks.
    static constexpr char msNameSpliter[] = "&";
    // The forward slash, in spite of the name; the backslash is msBackSlant, a single character
    // written with an escape.
    static constexpr char msBackSlash[] = "/";
    static constexpr char msBackSlant[] = "\\";
    static constexpr char m_Dot[] = ".";
    static constexpr char Colon[] = ":";
    // An ordinary colon between two spaces, not a full-width character.
    static constexpr char WideColon[] = " : ";
    static constexpr char Comma[] = ",";
    // The full-width comma, which takes several bytes in UTF-8. Search for it as a text, since
    // comparing single chars cannot find it.
    static constexpr char WideComma[] = "，";
    static constexpr char Semicolon[] = ";";
    static constexpr char TabStr[] = "\t";
    static constexpr char WindowsEnter[] = "\r\n";
    // This and NewLineStr are single characters, not arrays; one after the other they make up
    // WindowsEnter.
    static constexpr char EnterStr = '\r';
    static constexpr char NewLineStr = '\n';
    static constexpr char AnimSrcFileContain[] = "@";

    // Extensions.
    static constexpr char Mask[] = ".mask";
    static constexpr char CSExt[] = ".cs";
    static constexpr char ConvExt[] = ".cov";
    static constexpr char FbxExt[] = ".fbx";
    static constexpr char MatExt[] = ".mat";
    static constexpr char MaxExt[] = ".max";
    static constexpr char PrefabExt[] = ".prefab";
    static constexpr char AnimExt[] = ".anim";
    static constexpr char AnimatorControlExt[] = ".controller";
    static constexpr char TxtExt[] = ".txt";
    static constexpr char ExcelExt[] = ".xlsx";
    // Ends in ".bytes", like the skin, att, lua and db.bytes forms below. Cutting at the last dot
    // therefore yields only BytesExt and leaves ".mod" on the name, so test the longer endings
    // first.
    static constexpr char ModExt[] = ".mod.bytes";
    static constexpr char Md5Ext[] = ".md5";
    static constexpr char PackExt[] = ".pack";
    static constexpr char SkinExt[] = ".skin.bytes";
    static constexpr char PngExt[] = ".png";
    static constexpr char TgaExt[] = ".tga";
    static constexpr char Mp3Ext[] = ".mp3";
    static constexpr char Mp4Ext[] = ".mp4";
    static constexpr char OggExt[] = ".ogg";
    // In capitals, as is OTFExt, so an exact comparison misses a file that ends in ".ttf".
    static constexpr char TTFExt[] = ".TTF";
    static constexpr char OTFExt[] = ".OTF";
    static constexpr char AttExt[] = ".att.bytes";
    // Also the beginning of Varne3dExt: look for it at the end of a name, because a search
    // anywhere in it finds ".varne3d" too.
    static constexpr char VarneExt[] = ".varne";
    static constexpr char Varne3dExt[] = ".varne3d";
    static constexpr char BundleExt[] = ".bundle";
    static constexpr char BytesExt[] = ".bytes";
    static constexpr char ShaderVariantsExt[] = ".shadervariants";
    static constexpr char LuaBytesExt[] = ".lua.bytes";
    // Ends in ".txt", as DepReportExt does, so a test for TxtExt alone also accepts these files.
    static constexpr char BundleMd5Ext[] = ".bundlemd5.txt";
    static constexpr char ShaderExt[] = ".shader";
    static constexpr char DepReportExt[] = ".report.txt";
    static constexpr char XmlExt[] = ".xml";
    static constexpr char m_assetExt[] = ".asset";
    static constexpr char MetaExt[] = ".meta";
    // TxtExt followed by m_idxExtPost: "a.txt" becomes "a.txt_idx", which no longer passes a test
    // for the ending ".txt".
    static constexpr char IndexExt[] = ".txt_idx";
    static constexpr char DBExt[] = ".db";
    static constexpr char DBBytesExt[] = ".db.bytes";

    // Version and update files.
    static constexpr std::uint32_t VERSION_FILE_VERSION = 1;
    // A text, unlike the number above, so it is compared as a string.
    static constexpr char ERROR_VERSION_CODE[] = "-1";
    // Both smallpackageversion.txt and noresversion.txt end with this text, so compare the whole
    // file name and not its ending.
    static constexpr char VersionName[] = "version.txt";
    // The {0} marks the place of one argument: "7" gives "version_7.txt".
    static constexpr char OnlineVersionNameFormat[] = "version_{0}.txt";
    static constexpr char SmallPackageVersionName[] = "smallpackageversion.txt";
    static constexpr char NoResVersionName[] = "noresversion.txt";
    // Uses '/' and carries no extension; its last part with TxtExt gives VersionName, and the next
    // two match their file names likewise.
    static constexpr char VERSION_FILE_PATH_IN_RES[] = "ServerList/version";
    static constexpr char SMALL_VERSION_FILE_PATH[] = "ServerList/smallpackageversion";
    static constexpr char NO_RES_VERSION_FILE_PATH[] = "ServerList/noresversion";
    static constexpr char NAME_CODER_FILE_PATH[] = "ServerList/name";
    static constexpr char VERSION_FILE_HEAD_END[] = "###JSON END###";
    static constexpr char VERSION_FILE_HEAD_GAME_ID_SUFFIX = '@';

    // Languages.
    static constexpr char MULTI_LANGUAGE_DIR_MARK[] = "Language";
    // The underscore comes last here because a language follows, while MULTI_LANGUAGE_ALTAS_PATH
    // has it first and is put after a name.
    static constexpr char MULTI_LANGUAGE_PATH[] = "Language_";
    static constexpr char MULTI_LANGUAGE_ALTAS_PATH[] = "_Language";
    // The same relative folder as MULTI_LANGUAGE_DIRNAME, here with '/' and there with '&'; change
    // them together.
    static constexpr char MULTI_LANGUAGE_DIRPATH[] = "Language/Language_";
    static constexpr char MULTI_LANGUAGE_DIRNAME[] = "Language&Language_";
    // Needs at least one letter or underscore after the prefix and allows no digits:
    // "Language_en_US" matches, "Language_" and "Language_v2" do not.
    static constexpr char MULTI_LANGUAGE_PATH_PATTERN[] = "^Language_[A-Za-z_]+$";
    // Matches a name that ends in "_Language", such as "icons_Language", but not
    // "icons_Language_en".
    static constexpr char MULTI_LANGUAGE_ATLAS_PATTERN[] = "^.*_Language$";
};
