#pragma once

#include <cstddef>

// The system hands memory out page by page, at the first use of each, which takes longer than most of the
// work with it. This takes all pages of a new or newly attached block at once.
void take_pages(void *block, size_t size);

// For a program that people wait for: it begins with so much memory, and keeps about that much of what it
// frees. The opposite of give_back_large_blocks.
void keep_memory(size_t size);
