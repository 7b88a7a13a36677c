/*
 * Reads and writes files through a C stream, and handles whole files by path. Paths go through
 * Folders::Resolve first. An open File reports errors through Fail, which turns errno into an
 * exception with the path. Replace and Copy write a second file beside the target and rename it
 * over, so the target is either the old file or the whole new one.
 */
#include "engine/assets/file.h"

#include "engine/assets/folders.h"

#include <cerrno>
#include <filesystem>
#include <system_error>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine
{

namespace fs = std::filesystem;

namespace
{

[[noreturn]] void FailWith(const std::string& path)
{
    throw std::system_error(errno, std::system_category(), path);
}

std::string Beside(const std::string& path)
{
    return path + ".part";
}

} // namespace

File::File(const std::string& path, Mode mode) : mPath(Folders::Resolve(path))
{
    struct Opening
    {
        int flags;
        const char* mode;
    };
    // The rows are picked by the mode's number, so their order must be that of Mode. The second
    // one creates a missing file but keeps an existing one, which neither "r+" nor "w+" of fopen
    // does: hence open and then fdopen.
    static constexpr Opening OPENINGS[] = {{O_RDONLY, "r"},
                                           {O_RDWR | O_CREAT, "r+"},
                                           {O_RDWR | O_CREAT | O_TRUNC, "w+"},
                                           {O_WRONLY | O_CREAT | O_APPEND, "a"}};
    const Opening& opening = OPENINGS[static_cast<int>(mode)];
    const int handle = ::open(mPath.c_str(), opening.flags | O_CLOEXEC, 0666);
    if (handle < 0)
        Fail();
    mFile.reset(::fdopen(handle, opening.mode));
    if (!mFile)
    {
        ::close(handle);
        Fail();
    }
    if (mode == Mode::Append)
        ::fseeko(mFile.get(), 0, SEEK_END);
}

std::size_t File::Read(void* to, std::size_t size)
{
    std::FILE* file = Turn(false);
    const std::size_t count = ::fread_unlocked(to, 1, size, file);
    // Fewer bytes at the end of the file are no error; the caller sees the count.
    if (count < size && ::ferror_unlocked(file))
        Fail();
    return count;
}

void File::Write(const void* from, std::size_t size)
{
    if (::fwrite_unlocked(from, 1, size, Turn(true)) < size)
        Fail();
}

std::int64_t File::Position() const
{
    return ::ftello(Get());
}

void File::Position(std::int64_t position)
{
    if (::fseeko(Get(), position, SEEK_SET) != 0)
        Fail();
}

std::int64_t File::Length() const
{
    struct stat status;
    // fstat does not see bytes that are still in the stream's buffer, so they are written out
    // first.
    if ((mWriting && std::fflush(Get()) != 0) || ::fstat(::fileno(Get()), &status) != 0)
        Fail();
    return status.st_size;
}

void File::Length(std::int64_t length)
{
    // Bytes left in the buffer would otherwise be written after the cut.
    Flush();
    if (::ftruncate(::fileno(Get()), length) != 0)
        Fail();
}

void File::Flush()
{
    if (std::fflush(Get()) != 0)
        Fail();
}

void File::Close()
{
    // Released before the result is known, so that the destructor does not close it again after a
    // failure. A second Close does nothing.
    if (mFile && std::fclose(mFile.release()) != 0)
        Fail();
}

void File::Fail() const
{
    FailWith(mPath);
}

std::FILE* File::Get() const
{
    if (!mFile)
    {
        errno = EBADF;
        Fail();
    }
    return mFile.get();
}

// The C library wants a seek between reading and writing.
std::FILE* File::Turn(bool toWriting)
{
    std::FILE* file = Get();
    if (mWriting != toWriting)
        ::fseeko(file, 0, SEEK_CUR);
    mWriting = toWriting;
    return file;
}

bool File::Exists(const std::string& path)
{
    std::error_code ignored;
    return fs::is_regular_file(Folders::Resolve(path), ignored);
}

std::string File::ReadAll(const std::string& path)
{
    File file(path, Mode::Read);
    std::string content(static_cast<std::size_t>(file.Length()), '\0');
    content.resize(file.Read(content.data(), content.size()));
    return content;
}

void File::Replace(const std::string& path, std::string_view content)
{
    const std::string beside = Beside(path);
    File file(beside, Mode::Create);
    file.Write(content);
    // Closing writes out the buffer. If that fails, the exception comes before the rename and the
    // old file stays.
    file.Close();
    Rename(beside, path);
}

void File::Delete(const std::string& path)
{
    const std::string real = Folders::Resolve(path);
    // A file that is gone already counts as deleted.
    if (::unlink(real.c_str()) != 0 && errno != ENOENT)
        FailWith(real);
}

void File::Copy(const std::string& from, const std::string& to)
{
    const std::string beside = Folders::Resolve(Beside(to));
    fs::copy_file(Folders::Resolve(from), beside, fs::copy_options::overwrite_existing);
    Rename(beside, to);
}

void File::Rename(const std::string& from, const std::string& to)
{
    fs::rename(Folders::Resolve(from), Folders::Resolve(to));
}

bool File::IsReadOnly(const std::string& path)
{
    return (fs::status(Folders::Resolve(path)).permissions() & fs::perms::owner_write) == fs::perms::none;
}

// The two directions do not mirror each other: on takes the right to write from everybody, off
// gives it back to the owner only. 0664 becomes 0444, then 0644.
void File::ReadOnly(const std::string& path, bool on)
{
    constexpr fs::perms ALL = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
    fs::permissions(Folders::Resolve(path), on ? ALL : fs::perms::owner_write,
                    on ? fs::perm_options::remove : fs::perm_options::add);
}

} // namespace engine
