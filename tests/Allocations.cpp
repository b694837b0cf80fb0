/*
 * Replaces the global allocation operators so that plain and aligned requests both pass through
 * Take, which adds one to the calling thread's counter and turns a null result into bad_alloc. An
 * Allocations object lends that counter its own field while it lives.
 */
#include "tests/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local int* Counted = nullptr;

Allocations::Allocations() { Counted = &_count; }
Allocations::~Allocations() { Counted = nullptr; }

#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)  // they have their own, and find more by them
static void* Take(void* memory) {
    if (Counted) ++*Counted;
    return memory ? memory : throw std::bad_alloc();
}

void* operator new(size_t size) { return Take(std::malloc(size)); }
void* operator new(size_t size, std::align_val_t alignment) {
    const size_t step = size_t(alignment);
    // aligned_alloc asks for a multiple of the alignment, so the size is rounded up: 40 bytes at
    // 32 become 64.
    return Take(std::aligned_alloc(step, (size + step - 1) / step * step));
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete(void* memory, size_t, std::align_val_t) noexcept { std::free(memory); }
#endif
