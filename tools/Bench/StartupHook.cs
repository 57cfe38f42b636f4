/// <summary>
/// .NET calls this, by this very name, in a program that is started with the benchmarks as its DOTNET_STARTUP_HOOKS.
/// </summary>
internal static class StartupHook
{
    public static void Initialize() => Pelmora.Bench.Tour.Await();
}
