#pragma once

/// Counts how often this thread calls `new` while it lives. With the address sanitizer it finds nothing.
class Allocations {
public:
    Allocations();
    ~Allocations();
    Allocations(const Allocations&) = delete;
    int Count() const { return _count; }

private:
    int _count = 0;
};
