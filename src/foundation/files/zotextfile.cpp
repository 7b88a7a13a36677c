/*
 * Reads and writes text line by line on top of the byte-level base file. Opening runs the base
 * first, which supplies the bytes or the sink, and then builds a reader or a writer over it, so
 * the line methods depend on a successful open. A colour takes one line, with its four numbers
 * joined by minus signs, and reading splits the line at those signs again.
 */
#include "foundation/files/zotextfile.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

#include <charconv>

namespace
{

/// The number as a text without an exponent, whose sign would look like the mark between two numbers.
std::string Plain(float value)
{
    std::string text = engine::Text(value);
    // An exponent such as the one in 1E-05 would add a fifth part when the line is split at its
    // minus signs.
    if (text.find('E') == std::string::npos)
        return text;
    // The shortest fixed form of a finite float stays below 50 characters, even for the smallest
    // values, so the result of to_chars needs no check.
    char digits[64];
    return {digits, std::to_chars(digits, std::end(digits), value, std::chars_format::fixed).ptr};
}

float ReadNumber(std::string_view text)
{
    if (const std::optional<float> number = engine::Read<float>(text))
        return *number;
    throw std::invalid_argument("no number: " + std::string(text));
}

} // namespace

bool ZoTextFile::Open(const std::string& path, OPEN_MODE mode)
{
    HOOK_OVER(ZoFile::Open(path, mode), this, path, mode);
    if (!ZoFile::Open(path, mode))
        return false;
    MakeReaderOrWriter(mode);
    return true;
}

bool ZoTextFile::OpenMem(std::span<std::byte> bytes, OPEN_MODE mode)
{
    HOOK_OVER(ZoFile::OpenMem(bytes, mode), this, bytes, mode);
    if (!ZoFile::OpenMem(bytes, mode))
        return false;
    MakeReaderOrWriter(mode);
    return true;
}

void ZoTextFile::MakeReaderOrWriter(OPEN_MODE mode)
{
    HOOK_VOID(this, mode);
    // A failure belongs to the file opened before; if the flag stayed set, ReadLine would give
    // nothing from the new one.
    mReadFailed = false;
    if (mode == OPEN_MODE::OPEN_READ)
        mReader = engine::Make<TextReader>(engine::DecodeFile(mBytes, CurEncoding()));
    else
        mWriter = engine::Make<TextWriter>(mSink, CurEncoding());
}

bool ZoTextFile::OpenReadFromResources(const std::string& path)
{
    HOOK(this, path);
    const auto asset = engine::Resources::Load<engine::TextAsset>(path);
    if (!asset)
        return false;
    // The previous file is closed only once the asset is found, so a failed load leaves it open
    // and usable.
    if (mOpened)
        Close();
    mBytes = engine::AsBytes(asset->Text());
    MakeReaderOrWriter(OPEN_MODE::OPEN_READ); // copies the text, so that the asset may go
    // The view points into the asset's text and must not outlive it.
    mBytes = {};
    FilePath(path);
    FileName(ZoEngineFileUtil::GetFileNameByPathName(path));
    mOpened = true;
    return true;
}

void ZoTextFile::Close()
{
    HOOK_OVER_VOID(ZoFile::Close(), this);
    if (mReader)
        mReader->Close();
    ZoFile::Close(); // the sink, and with it the writer
}

void ZoTextFile::WriteLine(const std::string& text)
{
    HOOK_VOID(this, text);
    mWriter->WriteLine(text);
}

bool ZoTextFile::SaveColor(const engine::Color& color)
{
    HOOK(this, color);
    WriteLine(Plain(color.r) + '-' + Plain(color.g) + '-' + Plain(color.b) + '-' + Plain(color.a));
    return true;
}

std::optional<std::string> ZoTextFile::ReadLine(const std::string& removed)
{
    HOOK(this, removed);
    // The call that failed gave an empty line; the later ones give none, so that a loop over the
    // lines ends.
    if (mReadFailed)
        return std::nullopt;
    std::optional<std::string> line;
    try
    {
        line = mReader->ReadLine();
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        mReadFailed = true;
        line.emplace();
    }
    if (line && !removed.empty())
        line = engine::Replace(*line, removed, "");
    return line;
}

engine::Color ZoTextFile::ReadColor()
{
    HOOK(this);
    if (!mReader)
        return engine::BLACK;
    // After the last line there is no value, and value() throws std::bad_optional_access.
    const std::string line = ReadLine().value();
    const std::vector<std::string_view> parts = engine::Split(line, '-', true);
    // Too few parts give white, while a file without a reader gives black above. Parts after the
    // fourth are ignored.
    if (parts.size() < 4)
        return engine::WHITE;
    return {ReadNumber(parts[0]), ReadNumber(parts[1]), ReadNumber(parts[2]), ReadNumber(parts[3])};
}
