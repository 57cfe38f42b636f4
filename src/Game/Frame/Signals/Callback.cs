namespace Pelmora.Frame.Signals;

/// <summary>What hears a signal. Each number and each choice of argument types is a kind of its own.</summary>
public delegate void Callback();
public delegate void Callback<in T>(T value);
public delegate void Callback<in T, in U>(T first, U second);
public delegate void Callback<in T, in U, in V>(T first, U second, V third);
