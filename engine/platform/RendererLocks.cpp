#include <dlfcn.h>
#include <pthread.h>
#include <time.h>

#if !__has_feature(thread_sanitizer)  // it has one of its own

/// Stands before the C library's, for all libraries. Mesa's software renderer gives up a lock that one of its threads
/// is still opening, and that thread then writes into memory that is somebody else's by now. So whoever gives one up
/// waits until it is open, but not for ever.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* lock) noexcept {
    static const auto giveUp = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    timespec end;
    clock_gettime(CLOCK_REALTIME, &end);
    ++end.tv_sec;
    if (pthread_mutex_timedlock(lock, &end) == 0) pthread_mutex_unlock(lock);
    return giveUp(lock);
}

#endif
