#pragma once

// Counts how often a test program asks for memory, and for how much. For one source of a program only, as it replaces
// the program's operator new. (If `delete` were inlined, gcc would call it a wrong match for `new`.)

#include <cstdlib>
#include <new>

static size_t allocationCount = 0;
[[maybe_unused]] static size_t allocatedBytes = 0;

void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++allocationCount;
    allocatedBytes += size;
    return std::malloc(size ? size : 1);
}
void* operator new(size_t size) {
    if (void* memory = operator new(size, std::nothrow)) {
        return memory;
    }
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
