// pack CONTENT_FOLDER OUTPUT_FOLDER
//
// Makes the game's data folder from readable content: bundles in OUTPUT_FOLDER/StreamingAssets, what must be there
// before any bundle in OUTPUT_FOLDER/Resources. It returns at once when nothing has changed since the last time, so
// call it before every start. Exit code 0 only when all of it is packed; else the old output stays, and each line says
// which file to mend.

#include "tools/pack/packer.h"

#include "engine/core/console.h"

int main(int count, char** arguments)
{
    if (count != 3)
    {
        engine::Console::Error("usage: pack CONTENT_FOLDER OUTPUT_FOLDER");
        return 2;
    }
    try
    {
        Packer packer(arguments[1], arguments[2]);
        return packer.IsCurrent() || packer.Pack() ? 0 : 1;
    }
    catch (const std::exception& exception)
    {
        engine::Console::Error(exception.what());
        return 1;
    }
}
