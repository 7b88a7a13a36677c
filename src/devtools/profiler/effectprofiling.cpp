/*
 * Gives the effect profilers a common result folder, a way to write a text file that reports
 * failure instead of throwing, and a notice on the screen.
 */
#include "devtools/profiler/effectprofiling.h"

#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/input/gui.h"
#include "foundation/files/zoedittextfile.h"
#include "frame/zoengineroot.h"

std::string EffectProfiling::Folder()
{
    return ZoEngineRoot::PersistentDataPath() + "/EffectProfiler/";
}

bool EffectProfiling::Save(const std::string& path, const std::function<void(ZoEditTextFile&)>& write)
try
{
    // Cuts the file name off: ".../EffectProfiler/result.txt" gives ".../EffectProfiler".
    engine::Folders::Create(path.substr(0, path.rfind('/')));
    engine::File::Delete(path);
    const auto file = engine::Make<ZoEditTextFile>(engine::Encoding::UTF16LE);
    if (!file->OpenWrite(path, OPEN_MODE::OPEN_WRITE))
        return false;
    // A standard exception from the callback ends in the handler below, which logs it and returns
    // false. The old file is already gone by then.
    write(*file);
    file->Close();
    engine::Console::Information("导出txt文件成功！");
    return true;
}
catch (const std::exception& exception)
{
    engine::Console::Error(std::string("SaveDataToTxt :") + exception.what());
    return false;
}

void EffectProfiling::DrawNotice(bool isFinished)
{
    engine::Gui::Label({10, 10, 400, 30}, "运行期间请不要关闭应用！！");
    if (isFinished)
        engine::Gui::Label({10, 40, 400, 30}, "特效全部完毕！！！");
}
