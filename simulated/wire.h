#pragma once

// What programs and simulated device nodes say to each other. A node is a socket that keeps the boundaries of
// messages. A program that opens it connects and sends an `opened` request; the connection then carries the
// input reports. Every later request travels on a short connection of its own, so that threads never meet.

enum node_request_kind { node_opened, node_written, node_asked, node_closed };

struct node_request {
    int kind;
    int reader; // the open file, as the answer to `opened` numbered it
    unsigned long command; // of an ioctl
};

struct node_answer {
    int result; // what the call gives back
    int error; // errno when that is -1
};

// Data follows both, up to this size with the head.
constexpr int longest_message = 20000;
