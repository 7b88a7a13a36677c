/*
 * Wraps a POSIX file descriptor with a buffer for writing, and adds functions for whole files.
 * Small writes gather in mBuffer, whose free bytes at the end are counted by mRoom. Reading,
 * seeking and asking for the length flush first, since the system knows nothing of buffered bytes.
 * Replace, Store and Copy make a second file beside the target and rename it over the target when
 * it is complete.
 */
#include "engine/core/file.h"

#include "engine/core/folders.h"

#include <cerrno>
#include <filesystem>
#include <system_error>
#include <utility>

#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine
{

namespace fs = std::filesystem;

namespace
{

// Call it right after the failure, while errno still holds the reason.
[[noreturn]] void FailWith(const std::string& path)
{
    throw std::system_error(errno, std::system_category(), path);
}

/// Lets `write` make a file beside the path, then moves it there. When something fails, nothing is left behind.
template <class Write>
void WriteInOneStep(const std::string& path, Write write)
{
    // In the same folder, so that the rename stays within one file system.
    const std::string beside = Folders::Resolve(path + ".part");
    try
    {
        write(beside);
        File::Rename(beside, path);
    }
    catch (...)
    {
        ::unlink(beside.c_str());
        throw;
    }
}

// `finish` is called here because its errors must stop the rename. The destructor would swallow
// them.
void PutInPlace(const std::string& path, std::string_view content, void (File::*finish)())
{
    WriteInOneStep(path,
                   [&](const std::string& beside)
                   {
                       File file(beside, File::Mode::Create);
                       file.Write(content);
                       (file.*finish)();
                   });
}

} // namespace

File::File(const std::string& path, Mode mode) : mPath(Folders::Resolve(path))
{
    // In the order of the members of Mode, which is the index.
    static constexpr int FLAGS[] = {O_RDONLY, O_RDWR | O_CREAT, O_RDWR | O_CREAT | O_TRUNC,
                                    O_WRONLY | O_CREAT | O_APPEND};
    mHandle = ::open(mPath.c_str(), FLAGS[static_cast<int>(mode)] | O_CLOEXEC, 0666);
    if (mHandle < 0)
        Fail();
    // O_APPEND moves to the end only at each write. The seek makes Position right before the first
    // one.
    if (mode == Mode::Append)
        ::lseek(mHandle, 0, SEEK_END);
}

// The other file keeps no handle and no room, so its destructor does nothing.
File::File(File&& other) noexcept
    : mPath(std::move(other.mPath)), mHandle(std::exchange(other.mHandle, -1)), mBuffer(std::move(other.mBuffer)),
      mRoom(std::exchange(other.mRoom, 0))
{
}

// The file held before goes to `other` and is closed when that is closed or destroyed.
File& File::operator=(File&& other) noexcept
{
    std::swap(mPath, other.mPath);
    std::swap(mHandle, other.mHandle);
    std::swap(mBuffer, other.mBuffer);
    std::swap(mRoom, other.mRoom);
    return *this;
}

File::~File()
{
    try
    {
        Close();
    }
    catch (const std::system_error&)
    {
    }
}

std::size_t File::Read(void* to, std::size_t size)
{
    Flush();
    std::size_t all = 0;
    // One call may give less than asked, so only a count of 0 means the end. A call interrupted by
    // a signal is repeated.
    while (all < size)
    {
        const ssize_t count = ::read(mHandle, static_cast<char*>(to) + all, size - all);
        if (count == 0)
            break;
        if (count > 0)
            all += static_cast<std::size_t>(count);
        else if (errno != EINTR)
            Fail();
    }
    return all;
}

// Write comes here when the bytes don't fit, which includes the first write, as mRoom starts at 0.
void File::WriteMore(const void* from, std::size_t size)
{
    Flush();
    // Big pieces skip the buffer. A closed file goes this way too, so that the system call fails
    // and the caller gets an exception.
    if (size >= BUFFER || mHandle < 0)
        return WriteNow(static_cast<const char*>(from), size);
    if (!mBuffer)
        mBuffer = std::make_unique<char[]>(BUFFER);
    mRoom = BUFFER;
    // Now size < BUFFER = mRoom, so this call copies and doesn't come back here.
    Write(from, size);
}

void File::WriteNow(const char* from, std::size_t size)
{
    while (size)
    {
        const ssize_t count = ::write(mHandle, from, size);
        if (count < 0 && errno != EINTR)
            Fail();
        // The system may take only a part, and an interrupted call counts as 0 bytes.
        const std::size_t written = count > 0 ? static_cast<std::size_t>(count) : 0;
        from += written;
        size -= written;
    }
}

void File::Flush()
{
    // With 16284 bytes of room, 100 are written. The room is reset before the write, so after an
    // error the same bytes aren't written again.
    if (mBuffer)
        WriteNow(mBuffer.get(), BUFFER - std::exchange(mRoom, BUFFER));
}

void File::Sync()
{
    Flush();
    while (::fsync(mHandle) != 0)
        if (errno != EINTR)
            Fail();
}

std::int64_t File::Position() const
{
    const off_t position = ::lseek(mHandle, 0, SEEK_CUR);
    if (position < 0)
        Fail();
    // At system offset 1000 with 100 bytes in the buffer the position is 1100.
    return position + static_cast<std::int64_t>(mBuffer ? BUFFER - mRoom : 0);
}

void File::Position(std::int64_t position)
{
    Flush();
    if (::lseek(mHandle, position, SEEK_SET) < 0)
        Fail();
}

std::int64_t File::Length()
{
    Flush();
    struct stat status;
    if (::fstat(mHandle, &status) != 0)
        Fail();
    return status.st_size;
}

void File::Length(std::int64_t length)
{
    // Bytes flushed after the cut could make the file longer again.
    Flush();
    if (::ftruncate(mHandle, length) != 0)
        Fail();
}

void File::Close()
{
    if (mHandle < 0)
        return;
    // Its destructor runs after the Flush below, even when that throws, so the descriptor is
    // released either way. The handle of -1 makes a second Close do nothing.
    const struct Closing
    {
        ~Closing()
        {
            ::close(std::exchange(file.mHandle, -1));
            file.mBuffer = nullptr;
            file.mRoom = 0;
        }
        File& file;
    } closing{*this};
    Flush();
}

void File::Fail() const
{
    FailWith(mPath);
}

void File::AllowMany()
{
    rlimit limit{};
    if (::getrlimit(RLIMIT_NOFILE, &limit) == 0)
    {
        // A process may raise its own soft limit up to the hard one.
        limit.rlim_cur = limit.rlim_max;
        ::setrlimit(RLIMIT_NOFILE, &limit);
    }
}

bool File::Exists(const std::string& path)
{
    struct stat found;
    // A folder gives false, a link to a regular file true.
    return ::stat(Folders::Resolve(path).c_str(), &found) == 0 && S_ISREG(found.st_mode);
}

std::string File::ReadAll(const std::string& path)
{
    File file(path, Mode::Read);
    std::string content(static_cast<std::size_t>(file.Length()), '\0');
    // Cuts the text when the file has become shorter since its length was taken.
    content.resize(file.Read(content.data(), content.size()));
    return content;
}

void File::Replace(const std::string& path, std::string_view content)
{
    PutInPlace(path, content, &File::Close);
}

void File::Store(const std::string& path, std::string_view content)
{
    // Sync leaves the file open with an empty buffer, and the destructor closes it before the
    // rename.
    PutInPlace(path, content, &File::Sync);
}

void File::Delete(const std::string& path)
{
    const std::string real = Folders::Resolve(path);
    if (::unlink(real.c_str()) != 0 && errno != ENOENT)
        FailWith(real);
}

void File::Copy(const std::string& from, const std::string& to)
{
    // A ".part" file may remain from a run that was stopped, hence the overwriting.
    WriteInOneStep(to, [&](const std::string& beside)
                   { fs::copy_file(Folders::Resolve(from), beside, fs::copy_options::overwrite_existing); });
}

void File::Rename(const std::string& from, const std::string& to)
{
    fs::rename(Folders::Resolve(from), Folders::Resolve(to));
}

bool File::IsReadOnly(const std::string& path)
{
    return (fs::status(Folders::Resolve(path)).permissions() & fs::perms::owner_write) == fs::perms::none;
}

void File::ReadOnly(const std::string& path, bool on)
{
    // Removes the right to write for everybody but gives it back to the owner alone: 0664 becomes
    // 0444, then 0644.
    constexpr fs::perms ALL = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
    fs::permissions(Folders::Resolve(path), on ? ALL : fs::perms::owner_write,
                    on ? fs::perm_options::remove : fs::perm_options::add);
}

} // namespace engine
