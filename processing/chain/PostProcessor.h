#pragma once

// Mirrors and turns the finished picture, so that no step has to run again for them. Any sequence of the five
// operations FLIP_H, FLIP_V, ROTATE_180, ROTATE_90R and ROTATE_90L comes down to at most one mirror and one
// turn, and only those touch the pixels.

#include "imaging/bdcodec/BDBuffer.h"

bool IsGeometricOperation(int algorithmId);

class PostProcessor {
  public:
    // The operation waits for the next Process. False for any other algorithm.
    bool AddOperation(int algorithmId);
    // No operations, no images.
    void Reset() { *this = PostProcessor(); }

    // The image is borrowed; false for one without pixels.
    bool SetInput(const BDBuffer2D* input);
    // Applies the operations that wait; with restart all of them, to an input that has changed. One that
    // fails is dropped together with those after it, so the state always describes the picture.
    void Process(bool restart);
    // The input itself while it needs no change.
    const BDBuffer2D* GetOutput() const { return m_workImage.IsValid() ? &m_workImage : m_input; }

    bool IsEmpty() const { return m_applied == Orientation() && !HasPendingOperations(); }
    bool HasOperations() const { return !IsEmpty(); }
    bool HasPendingOperations() const { return m_pending != Orientation(); }

    // The picture is the input after FLIP_V, ROTATE_180 and ROTATE_90R, in this order, as far as their state
    // is true. ROTATE_90L stands for both turns; FLIP_H is never true.
    bool GetState(int algorithmId) const { return m_applied.Includes(algorithmId); }
    // What GetState will say after the next Process.
    bool GetRequestedState(int algorithmId) const { return m_applied.Then(m_pending).Includes(algorithmId); }

  private:
    // Left and right exchanged, then turned clockwise.
    struct Orientation {
        bool mirrored = false;
        int quarterTurns = 0;

        static Orientation Of(int algorithmId);
        Orientation Then(const Orientation& next) const;
        bool Includes(int algorithmId) const;
        bool operator==(const Orientation&) const = default;
    };

    bool ApplyOperation(int algorithmId);

    const BDBuffer2D* m_input = nullptr;
    BDImage m_workImage;
    Orientation m_applied;
    Orientation m_pending;
};
