#include "platform/memory.h"

#include <cstdint>
#include <cstdlib>

#include <malloc.h>
#include <sys/mman.h>

void take_pages(void *block, size_t size)
{
    constexpr uintptr_t page = 4096;
    const uintptr_t begin = (uintptr_t(block) + page - 1) / page * page;
    const uintptr_t end = (uintptr_t(block) + size) / page * page;
    void *pages = reinterpret_cast<void *>(begin);
    if (begin < end && madvise(pages, end - begin, MADV_POPULATE_WRITE) != 0) // since Linux 5.14
        madvise(pages, end - begin, MADV_POPULATE_READ); // a block that can only be read
}

void keep_memory(size_t size)
{
    for (const int threshold : {M_MMAP_THRESHOLD, M_TRIM_THRESHOLD})
        mallopt(threshold, 2 * int(size));
    void *block = malloc(size);
    take_pages(block, size);
    free(block);
}
