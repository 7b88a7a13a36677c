/*
 * Turns code addresses into function names. The constructor maps the program's own ELF file and
 * lists its functions as address ranges, moved to where the program lies in memory and sorted by
 * their beginning. Find searches that list and asks the dynamic linker about addresses outside it,
 * such as those in shared libraries.
 */
#include "engine/core/symboltable.h"

#include <algorithm>
#include <span>

#include <dlfcn.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine
{

namespace
{

using Header = ElfW(Ehdr);
using Section = ElfW(Shdr);
using Symbol = ElfW(Sym);

/// The program's file in memory; null when it cannot be read.
const char* MapProgram()
{
    const int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
    struct stat about;
    void* const start = file >= 0 && fstat(file, &about) == 0
                            ? mmap(nullptr, static_cast<std::size_t>(about.st_size), PROT_READ, MAP_PRIVATE, file, 0)
                            : MAP_FAILED;
    // A mapping outlasts its file descriptor. It is not unmapped either, as the names point into
    // it.
    if (file >= 0)
        close(file);
    return start == MAP_FAILED ? nullptr : static_cast<const char*>(start);
}

/// How far the program lies in memory from the addresses in its file.
std::uintptr_t Shift()
{
    std::uintptr_t shift = 0;
    const auto takeFirst = [](dl_phdr_info* info, std::size_t, void* result) // which is the program
    {
        *static_cast<std::uintptr_t*>(result) = info->dlpi_addr;
        // Anything but 0 ends the iteration after the first entry.
        return 1;
    };
    dl_iterate_phdr(takeFirst, &shift);
    return shift;
}

} // namespace

SymbolTable::SymbolTable()
{
    const char* const file = MapProgram();
    if (!file)
        return;
    const auto& header = *reinterpret_cast<const Header*>(file);
    const std::span sections(reinterpret_cast<const Section*>(file + header.e_shoff), header.e_shnum);
    const auto table = std::ranges::find(sections, ElfW(Word){SHT_SYMTAB}, &Section::sh_type);
    if (table == sections.end())
        return;
    // The symbol table's sh_link is the index of the section with its names, and st_name is an
    // offset into that.
    const char* const names = file + sections[table->sh_link].sh_offset;
    // With a shift of 0x555555554000, a function at 0x1200 in the file runs at 0x555555555200.
    const std::uintptr_t shift = Shift();
    for (const Symbol& symbol :
         std::span(reinterpret_cast<const Symbol*>(file + table->sh_offset), table->sh_size / sizeof(Symbol)))
        if ((symbol.st_info & 0xf) == STT_FUNC && symbol.st_size > 0)
            mFunctions.push_back(
                {shift + symbol.st_value, shift + symbol.st_value + symbol.st_size, names + symbol.st_name});
    // Find's binary search needs this order.
    std::ranges::sort(mFunctions, {}, &Function::begin);
}

const char* SymbolTable::Find(std::uintptr_t address) const
{
    // This is the first function that begins after the address, so the one before it is the
    // candidate. With functions at 100 to 140 and 200 to 260, address 150 leads to the first,
    // which has ended, so the list has no answer.
    const auto next = std::ranges::upper_bound(mFunctions, address, {}, &Function::begin);
    if (next != mFunctions.begin() && address < std::prev(next)->end)
        return std::prev(next)->name;
    Dl_info library{};
    return dladdr(reinterpret_cast<void*>(address), &library) ? library.dli_sname : nullptr;
}

} // namespace engine
