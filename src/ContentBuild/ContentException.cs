namespace Halvik.Content;

/// A mistake in a content file, told as "file(line): what is wrong", a form that editors and the build understand.
public sealed class ContentException(string file, long line, string message) : Exception($"{file}({line}): error : {message}");
