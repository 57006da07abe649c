namespace Vantor.Util;

/// A segment of a wire stream was misused, overrun or not read to its end.
public sealed class SegmentException(string message) : Exception(message);
