namespace Pelmora.Frame.Signals;

/// <summary>What hears a signal, with as many arguments as it carries.</summary>
public delegate void Callback();
public delegate void Callback<T>(T value);
public delegate void Callback<T, U>(T first, U second);
public delegate void Callback<T, U, V>(T first, U second, V third);
