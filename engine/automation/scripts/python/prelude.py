# What scripts find beyond MicroPython's own modules, and how the engine calls them.
import collections
import datetime
import json
import math
import re
import sys
import time
from io import StringIO


class statistics:
    class StatisticsError(ValueError):
        pass

    def _read(data, fewest=1):
        data = list(data)
        if len(data) < fewest:
            raise statistics.StatisticsError("more data points are needed")
        return data

    def mean(data):
        data = statistics._read(data)
        return sum(data) / len(data)

    fmean = mean

    def median(data):
        data = sorted(statistics._read(data))
        return (data[(len(data) - 1) // 2] + data[len(data) // 2]) / 2

    def pvariance(data):
        data = statistics._read(data)
        mean = sum(data) / len(data)
        return sum([(value - mean) ** 2 for value in data]) / len(data)

    def variance(data):
        data = statistics._read(data, 2)
        return statistics.pvariance(data) * len(data) / (len(data) - 1)

    def pstdev(data):
        return math.sqrt(statistics.pvariance(data))

    def stdev(data):
        return math.sqrt(statistics.variance(data))

    class NormalDist:
        def __init__(self, mu=0.0, sigma=1.0):
            self.mean = mu
            self.stdev = sigma

        def cdf(self, x):
            return (1 + math.erf((x - self.mean) / (self.stdev * math.sqrt(2)))) / 2


class _TypeHint:
    TYPE_CHECKING = False

    def __getattr__(self, name):
        return self

    def __getitem__(self, key):
        return self


sys.modules["statistics"] = statistics
sys.modules["typing"] = sys.modules["__future__"] = _TypeHint()


def _extend(module, **names):
    known = {name: getattr(module, name) for name in dir(module) if name[:2] != "__"}
    known.update(names)
    sys.modules[module.__name__] = type(module.__name__, (), known)


class _deque(collections.deque):
    def __init__(self, items=(), maxlen=None):
        # It always has a length there: without one, it refuses more than this.
        super().__init__(items, 10000 if maxlen is None else maxlen, maxlen is None)
        self.maxlen = maxlen

    def clear(self):
        while self:
            self.popleft()


class _defaultdict(dict):
    def __init__(self, default_factory=None, *items):
        super().__init__(*items)
        self.default_factory = default_factory

    def __getitem__(self, key):
        if key not in self:
            self[key] = self.default_factory()
        return super().__getitem__(key)


class _Counter(dict):
    def __init__(self, items=()):
        super().__init__()
        self.update(items)

    def __getitem__(self, key):
        return self.get(key, 0)

    def update(self, items):
        for item in items:
            self[item] += items[item] if isinstance(items, dict) else 1

    def most_common(self, n=None):
        return _sorted(self.items(), key=lambda pair: pair[1], reverse=True)[:n]


def _compile(pattern, native=re.compile):
    if re.search(r"\\b|{[0-9]", pattern):
        raise ValueError("this engine's re knows neither {n} nor \\b")
    return native(pattern)


_extend(collections, deque=_deque, defaultdict=_defaultdict, Counter=_Counter)
_extend(json, dumps=lambda value, native=json.dumps, **options: native(value))
_extend(
    re,
    compile=_compile,
    match=lambda pattern, text: _compile(pattern).match(text),
    search=lambda pattern, text: _compile(pattern).search(text),
    sub=lambda pattern, by, text: _compile(pattern).sub(by, text),
)

# All clocks show UTC.
datetime.UTC = datetime.timezone.utc
datetime.datetime.utcnow = datetime.datetime.today = datetime.datetime.now
datetime.datetime.utcfromtimestamp = datetime.datetime.fromtimestamp
datetime.date.strftime = lambda self, format: time.strftime(format, self.timetuple())
# timetuple() rounds to the nearest second, which may be tomorrow's.
datetime.datetime.strftime = lambda self, format: time.strftime(format, self.replace(microsecond=0).timetuple())
time.strftime = lambda format, at=None, native=time.strftime: native(format, at or time.localtime())
_Time = collections.namedtuple("struct_time", "tm_year tm_mon tm_mday tm_hour tm_min tm_sec tm_wday tm_yday")
time.gmtime = time.localtime = lambda at=None, native=time.gmtime: _Time(*native(at))
time.monotonic = time.perf_counter = time.time


def _sorted(items, key=None, reverse=False, native=sorted):
    """Leaves equal items in their order."""
    items = list(items)
    sign = -1 if reverse else 1
    ranked = [(key(item) if key else item, sign * place) for place, item in enumerate(items)]
    return [items[sign * place] for _, place in native(ranked, reverse=reverse)]


def _print(*values, flush=False, native=print, **options):
    native(*values, **options)


def _dict(*parts, **named):
    """What a script's dict(part) and {**part} are rewritten to. MicroPython's own dict() takes no defaultdict."""
    joined = {}
    for part in parts + (named,):
        joined.update(part.copy() if isinstance(part, dict) else part)
    return joined


_script = {"__name__": "script", "log": _print, "print": _print, "sorted": _sorted, "_dict": _dict}
for _name in ("datetime", "json", "math", "statistics"):
    _script[_name] = __import__(_name)
_state = {}
_hooks_with_state = set()


def open_script(code, hooks, hooks_with_state):
    """Returns those of the hooks that the script has."""
    try:
        _hooks_with_state.update(hooks_with_state.split())
        exec(compile(code, "script", "exec"), _script)
        return " ".join(hook for hook in hooks.split() if callable(_script.get(hook)))
    except BaseException as error:
        return _report(error)


def ask(hook, args):
    try:
        args = json.loads(args)
        if hook in _hooks_with_state:
            args.append(_state)
        answer = _script[hook](*args)
        return json.dumps(answer) if answer else ""
    except BaseException as error:
        return _report(error)


def _report(error):
    report = StringIO()
    sys.print_exception(error, report)
    return "!" + report.getvalue()
