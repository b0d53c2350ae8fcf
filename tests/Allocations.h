#pragma once

// Counts memory allocations in a test or benchmark program. Replaces the program's operator new, so include it in only
// one source file per program. (The deallocation functions aren't inlined, otherwise gcc warns that free doesn't match
// new.)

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
